import { closeLogSheet, type LogSheetRoute, openFoodOf, replaceLogSheet } from "@/frame/log-sheet-routes";
import { useI18n } from "@/i18n/provider";
import { MealSlotTitle } from "@/nutrition/food-log/MealSlotTitle";
import { useLeave } from "@/ui/leaving/leave-guard";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { canStepBack, stepBack } from "./step-back";
import { isFoodRoute, STEPS } from "./steps";

export interface LogSheetStackHeadProps {
  stack: readonly LogSheetRoute[];
  isOpen: boolean;
  canLogFood: boolean;
}

/**
 * The header of the current step, with its back and close buttons. While food is logged, the title is the meal it goes
 * to.
 */
export function LogSheetStackHead({ stack, isOpen, canLogFood }: LogSheetStackHeadProps) {
  const { t } = useI18n();
  const leave = useLeave();
  const top = stack.at(-1);
  const hasFood = openFoodOf(top) !== null;
  const title = top ? STEPS[top.k].title : "app.sheet.srTitle";
  return (
    <SheetHead
      title={t(hasFood ? "foodSearch.addFood" : title)}
      titleNode={
        top && isFoodRoute(top) && canLogFood && !hasFood ? (
          <MealSlotTitle
            slotKey={top.slot || undefined}
            enabled={isOpen}
            onSlotChange={(slot) => replaceLogSheet({ ...top, slot })}
          />
        ) : undefined
      }
      onBack={canStepBack(stack) ? () => leave(() => stepBack(stack)) : undefined}
      onClose={closeLogSheet}
    />
  );
}
