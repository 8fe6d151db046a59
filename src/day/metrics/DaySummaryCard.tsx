import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { DayNutritionRing, type DayNutritionRingProps } from "../rings/DayNutritionRing";
import { HALF_RING_GAUGE_HEIGHT, HALF_RING_GAUGE_WIDTH } from "../rings/half-ring-shape";
import { CompactCardHeader } from "./CompactCardHeader";
import { DayHealthList, type DayHealthListProps } from "./DayHealthList";

const WIDEST_GAUGE = 176;

interface DaySummaryCardProps {
  nutrition: DayNutritionRingProps;
  /** Shown instead of the nutrition gauge if its data couldn't be loaded: in this place it moves nothing else. */
  failure?: ReactNode;
  health: DayHealthListProps;
  onEditMetrics?: () => void;
}

/** Today at a glance: health beside food. */
export function DaySummaryCard({ nutrition, failure, health, onEditMetrics }: DaySummaryCardProps) {
  const { t } = useI18n();
  const [room, setRoom] = useState(0);
  // Beside large letters the gauge would get too small to be read.
  const isGaugeBelow = useHasLargeFont();
  const gaugeWidth = Math.min(room, WIDEST_GAUGE);
  return (
    <Card className="gap-12 p-16">
      <CompactCardHeader title={t("app.dayMetrics.title")} actionLabel={t("edit")} onAction={onEditMetrics} />
      <View className={cn("gap-12", !isGaugeBelow && "flex-row")}>
        <View className="shrink-0">
          <DayHealthList {...health} />
        </View>
        <View
          className={isGaugeBelow ? "items-center" : "min-w-0 flex-1 items-end justify-center"}
          onLayout={({ nativeEvent }) => setRoom(Math.floor(nativeEvent.layout.width))}
        >
          {failure ? (
            // As high as the gauge, which replaces it once there are figures: the plan below must not move under a
            // finger.
            <View
              className="justify-center"
              style={{ minHeight: (gaugeWidth * HALF_RING_GAUGE_HEIGHT) / HALF_RING_GAUGE_WIDTH }}
            >
              {failure}
            </View>
          ) : room > 0 ? (
            <DayNutritionRing {...nutrition} displayWidth={gaugeWidth} />
          ) : null}
        </View>
      </View>
    </Card>
  );
}
