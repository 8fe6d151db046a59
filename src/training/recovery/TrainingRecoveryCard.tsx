import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import Animated, { FadeIn, FadeInLeft, FadeInRight } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { unwrap } from "@/domain/replies";
import { bodyPartLabelKey } from "@/domain/training/exercise-taxonomy";
import { muscleMapStates } from "@/domain/training/muscle-recovery";
import type { MusculatureStatus } from "@/domain/training/records";
import { useMusculature } from "@/hooks/training/musculature";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { useToday } from "@/platform/today";
import { Card } from "@/ui/Card";
import type { BodyView } from "@/ui/charts/MuscleMap";
import { RECOVERY_LEGEND_ORDER } from "@/ui/charts/recovery";
import { haptics } from "@/ui/haptics";
import { horizontalPan } from "@/ui/horizontal-pan";
import { Text } from "@/ui/Text";
import { MealPlanMealTabs } from "@/ui/tabs/MealPlanMealTabs";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { schemeOf } from "@/ui/theme/tokens";
import { CALLOUTS, FIGURE, PANEL_HEIGHT, placedCallouts } from "./callouts";
import { RECOVERY_PALETTES, type RecoveryPalette } from "./palette";
import { RecoveryCallouts } from "./RecoveryCallouts";
import { RecoveryFigure } from "./RecoveryFigure";

interface TrainingRecoveryCardProps {
  /** Rendered on another card, so without one of its own. */
  embedded?: boolean;
  subtitle?: ReactNode;
}

const SWIPE_FLIP_DISTANCE = 40;
const SWIPE_START_DISTANCE = 16;
const FAILS_AFTER = 12;
const FLIP_MS = 220;
const ENTERING = {
  none: FadeIn.duration(FLIP_MS),
  fromStart: FadeInLeft.duration(FLIP_MS),
  fromEnd: FadeInRight.duration(FLIP_MS),
};

/** How rested the muscles are, on a figure that can be turned round. Renders nothing until that is loaded. */
export function TrainingRecoveryCard({ embedded = false, subtitle = null }: TrainingRecoveryCardProps) {
  const { data } = useMusculature();
  const today = useToday();
  if (data === undefined) return null;
  // The `key` recalculates everything on a new day.
  const body = <Recovery key={today} status={unwrap(data)} subtitle={subtitle} />;
  return embedded ? body : <Card className="p-16">{body}</Card>;
}

function Recovery({ status, subtitle }: { status: MusculatureStatus | null; subtitle: ReactNode }) {
  const { t } = useI18n();
  const palette = RECOVERY_PALETTES[schemeOf(useIsDark())];
  // Calculated once for each response: a time that follows the clock would re-render the figure all the time.
  const [counted, setCounted] = useState(() => ({ status, at: now() }));
  if (counted.status !== status) setCounted({ status, at: now() });
  const states = muscleMapStates(status, counted.at);
  const [{ view, entering }, setShown] = useState<{ view: BodyView; entering: keyof typeof ENTERING }>({
    view: "front",
    entering: "none",
  });
  const [panelWidth, setPanelWidth] = useState(0);

  const choose = (id: string) =>
    setShown(
      id === "back" ? { view: "back", entering: "fromEnd" } : { view: "front", entering: "fromStart" },
    );
  // A swipe in either direction turns the figure. The direction only decides from where the other side comes.
  const swipe = (distance: number) => {
    if (Math.abs(distance) < SWIPE_FLIP_DISTANCE) return;
    void haptics.selection();
    setShown((last) => ({
      view: last.view === "front" ? "back" : "front",
      entering: distance < 0 ? "fromEnd" : "fromStart",
    }));
  };
  const pan = horizontalPan(
    Gesture.Pan()
      .withTestId("recovery figure")
      .onEnd(({ translationX }) => {
        scheduleOnRN(swipe, translationX);
      }),
    SWIPE_START_DISTANCE,
    FAILS_AFTER,
  );

  const spoken = CALLOUTS[view].map(({ group }) =>
    t("app.train.recovery.muscleSpoken", {
      muscle: t(bodyPartLabelKey(group)),
      state: t(`app.train.recovery.state.${states[group]?.bucket ?? "fresh"}`),
    }),
  );
  const tabs = (["front", "back"] as const).map((id) => {
    const label = t(`app.body.${id}`);
    return { id, label, accessibilityLabel: label, isDone: false };
  });

  return (
    <View className="gap-12">
      <View className="gap-2">
        <Text variant="h6" accessibilityRole="header">
          {t("progress.muscles.title")}
        </Text>
        {subtitle}
      </View>
      <GestureDetector gesture={pan} touchAction="pan-y">
        <View
          accessible
          accessibilityRole="image"
          accessibilityLabel={spoken.join(", ")}
          onLayout={({ nativeEvent }) => setPanelWidth(nativeEvent.layout.width)}
          style={{ height: PANEL_HEIGHT, direction: "ltr" }}
        >
          {panelWidth > 0 ? (
            <Animated.View key={view} entering={ENTERING[entering]} style={{ flex: 1 }}>
              <View className="items-center" style={{ paddingTop: FIGURE.top }}>
                <RecoveryFigure view={view} states={states} palette={palette} />
              </View>
              <RecoveryCallouts
                callouts={placedCallouts(view, panelWidth)}
                panelWidth={panelWidth}
                states={states}
                palette={palette}
              />
            </Animated.View>
          ) : null}
        </View>
      </GestureDetector>
      <RecoveryLegendRow palette={palette} />
      <MealPlanMealTabs
        tabs={tabs}
        selectedTabId={view}
        onSelect={choose}
        accessibilityLabel={t("progress.muscles.title")}
      />
    </View>
  );
}

function RecoveryLegendRow({ palette }: { palette: RecoveryPalette }) {
  const { t } = useI18n();
  return (
    <View className="flex-row flex-wrap justify-center gap-x-16 gap-y-4">
      {RECOVERY_LEGEND_ORDER.map((bucket) => (
        <View key={bucket} className="flex-row items-center gap-6">
          <View className="size-8 rounded-full" style={{ backgroundColor: palette[bucket] }} />
          <Text tone="secondary" className="text-12">
            {t(`app.train.recovery.state.${bucket}`)}
          </Text>
        </View>
      ))}
    </View>
  );
}
