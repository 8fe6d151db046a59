import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Num } from "../Num";
import { Text } from "../Text";
import { RecoveryDot } from "./RecoveryDot";
import { type BucketCounts, RECOVERY_LEGEND_ORDER } from "./recovery";

interface RecoveryLegendProps {
  /** How many muscle groups each colour stands for. */
  counts?: BucketCounts;
  /** "Short" names the state, "" says how long ago the training was. */
  labelKeySuffix?: "Short" | "";
}

/** What the colours of the figure mean. */
export function RecoveryLegend({ counts, labelKeySuffix = "Short" }: RecoveryLegendProps) {
  const { t } = useI18n();
  return (
    <View className="flex-row flex-wrap justify-center gap-8">
      {RECOVERY_LEGEND_ORDER.map((bucket) => (
        <View key={bucket} className="min-h-32 flex-row items-center gap-6 rounded-full bg-surface-2 px-12">
          <RecoveryDot bucket={bucket} />
          {counts ? <Num size="sm">{counts[bucket] ?? 0}</Num> : null}
          <Text variant="label" tone="secondary">
            {t(`app.muscleMap.${bucket}${labelKeySuffix}`)}
          </Text>
        </View>
      ))}
    </View>
  );
}
