import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { FOOD_DETAIL_MODES } from "@/domain/nutrition/food-detail";
import { foodsOfMealLog, foodToEdit, type SoloSlotFood, unitsToEdit } from "@/domain/nutrition/solo-slots";
import { useCachedFood } from "@/hooks/nutrition/device-foods";
import { useChangeMeals } from "@/hooks/nutrition/eaten-meals";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { FoodDetailBody, type FoodDetailResult } from "../food-detail/FoodDetailBody";
import { loggedFoodPayload } from "../meal-requests";
import { useFoodRemoval } from "./use-food-removal";

export interface FoodToCorrect extends SoloSlotFood {
  /** The ids of the planned foods that this log ticks off, by the logged food's id. They stay ticked. */
  ticks?: ReadonlyMap<string, string>;
}

interface LoggedFoodEditSheetProps {
  /** The food that is edited; without one the sheet is closed. */
  food: FoodToCorrect | null;
  isoDate: DayKey;
  onClose: () => void;
}

/** Changes the amount of a food that was logged, or removes it. */
export function LoggedFoodEditSheet({ food, isoDate, onClose }: LoggedFoodEditSheetProps) {
  const { t, locale } = useI18n();
  const { mutateAsync: changeMeals, isPending } = useChangeMeals();
  const removal = useFoodRemoval({ isoDate, onRemoved: onClose });
  // The sheet keeps its content while it closes.
  const [shown, setShown] = useState(food);
  if (food && food !== shown) setShown(food);

  const kept = useCachedFood(shown?.logFood.foodId);
  const logged = shown && foodsOfMealLog(shown.mealLog, locale, t);
  const save = async ({ quantity, unit, macros }: FoodDetailResult) => {
    const { id } = shown?.mealLog ?? {};
    if (!shown || !logged || !id) return;
    const others = logged.filter((other) => other.id !== shown.id);
    try {
      await changeMeals({
        date: isoDate,
        add: [
          {
            payload: loggedFoodPayload(shown, { ...macros, weight: quantity, unit }),
            ticks: shown.ticks?.get(shown.id),
            // Only for a single food: with several, it is ambiguous to which one a tick refers.
            inPlaceOf: others.length === 0 ? id : undefined,
          },
          ...others.map((other) => ({
            payload: loggedFoodPayload(other),
            ticks: shown.ticks?.get(other.id),
          })),
        ],
        remove: [id],
      });
      toast.success(t("app.dayMetrics.edit.saved"));
      onClose();
    } catch (error) {
      toast.error(failureText(error, t("app.day.plannedFoodTakeError")));
    }
  };

  return (
    <>
      <Sheet open={food !== null} onClose={onClose} tall>
        <SheetHead title={t("mobile.addFood.detailTitle")} onClose={onClose} />
        {shown && logged ? (
          <FoodDetailBody
            key={shown.id}
            food={foodToEdit(shown, kept)}
            units={unitsToEdit(shown, kept)}
            foodRow={shown.logFood}
            mode={FOOD_DETAIL_MODES.edit}
            submitLabel={t("mobile.addFood.update")}
            saving={isPending || removal.busyLogId !== null}
            onSubmit={save}
            onRemove={() => (logged.length > 1 ? removal.ask(shown) : void removal.remove(shown))}
          />
        ) : null}
      </Sheet>
      {removal.dialog}
    </>
  );
}
