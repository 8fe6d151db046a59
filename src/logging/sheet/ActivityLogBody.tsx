import { useState } from "react";
import { type TextStyle, View } from "react-native";
import Animated, { ZoomIn } from "react-native-reanimated";
import { type Activity, activityNameKey, estimateActivityKcal } from "@/domain/day/activities";
import { MACRO_ICON_SRC } from "@/domain/nutrition/macros";
import { unwrap } from "@/domain/replies";
import { useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import { AppImage } from "@/ui/images/AppImage";
import { Text } from "@/ui/Text";
import { DurationInput, minutesOf, USUAL_MINUTES } from "./DurationInput";
import { LogSheetPrimaryButton } from "./LogSheetPrimaryButton";
import { useLogActivity } from "./use-log-activity";

const ARRIVES = ZoomIn.springify().damping(14);
// The text keeps its place while the figure counts up.
const TABULAR_NUMS: TextStyle = { fontVariant: ["tabular-nums"] };

export interface ActivityLogBodyProps {
  activity: Activity;
  onSaved: () => void;
}

/** The duration of an activity, with an estimate of the calories burned. */
export function ActivityLogBody({ activity, onSaved }: ActivityLogBodyProps) {
  const { t } = useI18n();
  const profile = unwrap(useNutritionProfile().data);
  const [minutes, setMinutes] = useState(USUAL_MINUTES);
  const [typed, setTyped] = useState<string | null>(null);
  const { save, isSaving } = useLogActivity(activity, onSaved);

  const durationMin = typed === null ? minutes : minutesOf(typed);
  const kcal = estimateActivityKcal({ met: activity.met, bodyKg: profile?.weightKg, durationMin });
  const settle = (next: number) => {
    setMinutes(next);
    setTyped(null);
  };

  return (
    <View className="gap-16">
      <View className="items-center gap-10 pt-4">
        <Animated.View entering={ARRIVES}>
          <View className="h-72 w-72 items-center justify-center rounded-full bg-metric-mint-main">
            <Icon n={activity.icon} s={34} className="text-metric-mint-ink" />
          </View>
        </Animated.View>
        <Text variant="h5" numberOfLines={1}>
          {t(activityNameKey(activity.id))}
        </Text>
      </View>
      <Card className="gap-12 p-16">
        <Text variant="label" tone="secondary" className="text-center">
          {t("app.logSheet.activity.duration")}
        </Text>
        <DurationInput
          minutes={minutes}
          typed={typed}
          disabled={isSaving}
          onType={setTyped}
          onChange={settle}
        />
        <View className="flex-row items-center justify-center gap-6">
          <AppImage src={MACRO_ICON_SRC.calories} width={20} height={20} />
          <Text className="font-semibold text-16" style={TABULAR_NUMS}>
            {t("app.logSheet.activity.kcalEstimate", { count: kcal })}
          </Text>
        </View>
      </Card>
      <Text variant="body-sm" tone="secondary" className="text-center">
        {t("app.logSheet.activity.metHint")}
      </Text>
      <LogSheetPrimaryButton
        pending={isSaving}
        onPress={() => {
          // On phones a tap on the button may not blur the field, so typing ends here.
          settle(durationMin);
          save({ durationMin, kcal });
        }}
      >
        {t("app.dialog.common.save")}
      </LogSheetPrimaryButton>
    </View>
  );
}
