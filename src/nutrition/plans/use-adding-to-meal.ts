import { failureText } from "@/data/device/failure-text";
import { localizedName } from "@/domain/replies";
import { lastUndo } from "@/hooks/last-undo";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import type { AddPickedFoods, PickedFood, UndoAdding } from "./picked-food";

const UNDO_SHOWS_MS = 6000;
const tellOfAdding = lastUndo();

const undoIn = (error: unknown): UndoAdding | undefined => {
  const undo = (error as { undo?: unknown } | null)?.undo;
  return typeof undo === "function" ? (undo as UndoAdding) : undefined;
};

/** Adds foods to a meal and reports the outcome, with an undo; true if all were added. */
export function useAddingToMeal(onAdd: AddPickedFoods, mealLabel?: string) {
  const { t, locale } = useI18n();

  const takeBack = async (undo: UndoAdding | undefined) => {
    try {
      await undo?.();
      toast.success(t("mobile.addFood.removed"), { yieldsToUndo: true });
    } catch (error) {
      toast.error(failureText(error, t("mobile.addFood.undoFailed")));
    }
  };
  const offering = (undo: UndoAdding | undefined, onClick: () => unknown = () => takeBack(undo)) =>
    undo && {
      duration: UNDO_SHOWS_MS,
      onGone: undo.onOfferEnded,
      action: { label: t("mobile.addFood.undo"), onClick },
    };

  return async (foods: PickedFood[]): Promise<boolean> => {
    if (foods.length === 0) return false;
    try {
      const added = mealLabel ? t("mobile.addFood.addedTo", { meal: mealLabel }) : t("mobile.addFood.added");
      // Only a single food is named, not the foods of a recipe.
      const description = foods.length === 1 ? localizedName(foods[0]?.name, locale) : undefined;
      const adding = onAdd(foods).then((undo) => undo ?? undefined);
      await tellOfAdding(adding, {
        takeBack,
        // A notice that names its food undoes that one, even if another is being added.
        tell: (undo, onClick) =>
          toast.success(added, { description, ...offering(undo, description ? undefined : onClick) }),
      });
      return true;
    } catch (error) {
      toast.error(failureText(error, t("mobile.addFood.addFailed")), offering(undoIn(error)));
      return false;
    }
  };
}
