import { View } from "react-native";
import type { PlanFoodStatus } from "@/domain/nutrition/plan-ticks";
import { useI18n } from "@/i18n/provider";
import { haptics } from "@/ui/haptics";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { SwipeActionsRow } from "@/ui/staff/grouped-list/SwipeActionsRow";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";
import { FoodTick } from "./FoodTick";
import { RowFlash } from "./RowFlash";

interface MealPlanFoodRowProps {
  foodName: string;
  foodDetail: string;
  status: PlanFoodStatus["status"];
  /** If false, the row is read-only. */
  isInteractive: boolean;
  onToggleEaten: () => void;
  onToggleSkipped: () => void;
  /** Opens the editor of the eaten amount; undefined if that can't be changed. */
  onEdit?: () => void;
}

// The row itself has to be large enough for a thumb, since the swipe container clips any `hitSlop`.
const ROW = "min-h-44 flex-row items-center gap-10 rounded-10";

/** A planned food: a tap marks it as eaten, a swipe reveals the actions that edit or skip it. */
export function MealPlanFoodRow({
  foodName,
  foodDetail,
  status,
  isInteractive,
  onToggleEaten,
  onToggleSkipped,
  onEdit,
}: MealPlanFoodRowProps) {
  const { t } = useI18n();
  const isChecked = status === "accepted";
  const isSkipped = status === "skipped";
  const skipLabel = t(isSkipped ? "app.day.undoSkipFood" : "app.day.skipPlannedFood");
  const label = `${foodName}, ${foodDetail}`;
  const skipped = spokenValue(isSkipped && t("app.day.foodSkippedLabel"));
  const after = (act: () => void) => () => {
    haptics.selection();
    act();
  };
  const toggleSkipped = after(onToggleSkipped);

  const content = (
    <>
      <RowFlash isChecked={isChecked} />
      {/* The box looks disabled if it doesn't react to taps. */}
      <View className={isInteractive ? undefined : "opacity-50"}>
        <FoodTick isChecked={isChecked} isSkipped={isSkipped} />
      </View>
      <TextWithEnd
        className="gap-10"
        end={
          <Text tone="secondary" className="shrink-0 text-12 tabular-nums">
            {foodDetail}
          </Text>
        }
      >
        <View className="flex-row items-center gap-6">
          <Text
            tone={isSkipped ? "secondary" : "primary"}
            numberOfLines={1}
            className="shrink font-semibold text-15"
          >
            {foodName}
          </Text>
          {isSkipped ? (
            <Text tone="secondary" className="shrink-0 rounded-full bg-m-action px-8 py-2 text-11">
              {t("app.day.foodSkippedLabel")}
            </Text>
          ) : null}
        </View>
      </TextWithEnd>
    </>
  );

  if (!isInteractive) {
    return (
      <View
        accessible
        accessibilityRole="checkbox"
        aria-checked={isChecked}
        aria-disabled
        accessibilityLabel={label}
        aria-valuetext={skipped.text}
        className={ROW}
      >
        {content}
      </View>
    );
  }
  return (
    <SwipeActionsRow
      isCompact
      about={foodName}
      swipeActions={[
        ...(onEdit ? [{ label: t("edit"), icon: "ph-pencil-simple", onPress: onEdit } as const] : []),
        {
          label: skipLabel,
          icon: isSkipped ? "ph-arrow-u-up-left" : "ph-prohibit",
          onPress: toggleSkipped,
        },
      ]}
    >
      <Pressable
        pressScale="none"
        accessibilityRole="checkbox"
        aria-checked={isChecked}
        accessibilityLabel={label}
        accessibilityValue={skipped}
        // A quick second tap would undo the first: delete what it has logged, or log what it has skipped.
        isIrreversible={isChecked || isSkipped}
        onPress={after(onToggleEaten)}
        className={`${ROW} active:bg-m-action`}
      >
        {content}
      </Pressable>
    </SwipeActionsRow>
  );
}
