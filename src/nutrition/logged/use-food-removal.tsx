import { useState } from "react";
import { foodsOfMealLog, type SoloSlotFood } from "@/domain/nutrition/solo-slots";
import { failureText } from "@/hooks/failure-text";
import { useRemoveMeal } from "@/hooks/nutrition/eaten-meals";
import { useI18n } from "@/i18n/provider";
import { listed } from "@/i18n/translate";
import type { DayKey } from "@/platform/today";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { toast } from "@/ui/notices/toast";
import { useOpening } from "@/ui/use-opening";

interface FoodRemoval {
  isoDate: DayKey;
  onRemoved?: () => void;
}

/** Removes a logged food with the log that holds it, and asks first: it names all that would go. */
export function useFoodRemoval({ isoDate, onRemoved }: FoodRemoval) {
  const { t, locale } = useI18n();
  const { mutateAsync: removeMeal } = useRemoveMeal();
  const { opened: asked, open: ask, close: closeQuestion } = useOpening<SoloSlotFood>();
  // The question keeps its words while it fades away.
  const [shown, setShown] = useState(asked);
  if (asked && asked !== shown) setShown(asked);
  const [busyLogId, setBusyLogId] = useState<string | null>(null);

  const remove = async ({ mealLog: { id } }: SoloSlotFood) => {
    if (!id || busyLogId) return;
    setBusyLogId(id);
    try {
      await removeMeal({ date: isoDate, id });
      toast.success(t("app.foodDetail.removed"));
      closeQuestion();
      onRemoved?.();
    } catch (error) {
      toast.error(failureText(error, t("app.day.plannedFoodTakeError")));
    }
    setBusyLogId(null);
  };

  const names = shown ? foodsOfMealLog(shown.mealLog, locale, t).map(({ name }) => name) : [];
  return {
    ask,
    /** Without a question. */
    remove,
    busyLogId,
    dialog: (
      <ConfirmDialog
        open={asked !== null}
        title={t("coach.nutrition.deleteFoodTitle")}
        body={t("app.nutrition.deleteFoodConfirm", { foodName: listed(names, t) })}
        cancelLabel={t("cancel")}
        confirmLabel={t("delete")}
        destructive
        busy={busyLogId !== null}
        onCancel={closeQuestion}
        onConfirm={() => void (asked && remove(asked))}
      />
    ),
  };
}
