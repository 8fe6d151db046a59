import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";
import type { TrendPoint } from "./geometry";

const SHORT_DAY = { day: "numeric", month: "short" } as const;
const LEFT_TO_RIGHT = { direction: "ltr" } as const;

/** When a trend begins and ends. */
export function TrendDateLabels({ points }: { points: readonly TrendPoint[] }) {
  const { locale } = useI18n();
  const format = dateFormatFor(locale, SHORT_DAY);
  const ends = points.length > 1 ? [points[0], points.at(-1)] : [];
  return (
    <View aria-hidden className="h-20 flex-row items-center justify-between" style={LEFT_TO_RIGHT}>
      {ends.map((point, index) =>
        point ? (
          <Text key={index} tone="secondary" className="font-medium text-11">
            {format.format(new Date(point.time))}
          </Text>
        ) : null,
      )}
    </View>
  );
}
