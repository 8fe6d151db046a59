import type { ReactNode } from "react";
import { View } from "react-native";
import type { WorkoutLog } from "@/domain/training/records";
import { exercisesDoneIn } from "@/domain/training/session-muscles";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { CaptionRow } from "./CaptionRow";

interface DoneSessionCardProps {
  log: WorkoutLog;
  headerAction: ReactNode;
  footer: ReactNode;
}

/** The workout that was done on a day. */
export function DoneSessionCard({ log, headerAction, footer }: DoneSessionCardProps) {
  const { t, locale } = useI18n();
  const panel = (
    <View className="flex-row items-center gap-12 rounded-16 bg-mint p-12">
      <View className="size-44 items-center justify-center rounded-12 bg-mint-ink">
        <Icon n="ph-check" s={24} className="text-mint" />
      </View>
      <View className="min-w-0 flex-1">
        <CaptionRow action={headerAction}>
          <Text tone="inherit" numberOfLines={1} className="text-12 text-mint-ink">
            {t("app.day.todaysSession")}
          </Text>
        </CaptionRow>
        <Text tone="inherit" numberOfLines={1} className="font-bold text-16 text-mint-ink">
          {tField(log.routine?.name, locale) || t("app.fitness.loggedWorkout")}
        </Text>
        <Text tone="inherit" numberOfLines={1} className="text-13 text-mint-ink" style={TABULAR_NUMS}>
          {t("app.day.exerciseCount", { count: exercisesDoneIn(log.exercises).length })}
        </Text>
      </View>
    </View>
  );
  if (!footer) return panel;
  return (
    <Card>
      <View className="p-8">{panel}</View>
      <View className="p-16 pt-8">{footer}</View>
    </Card>
  );
}
