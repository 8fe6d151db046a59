import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { foodsOfMealLog, type SoloSlotFood } from "@/domain/nutrition/solo-slots";
import { useRemoveMeal } from "@/hooks/nutrition/eaten-meals";
import { useI18n } from "@/i18n/provider";
import { joinNames } from "@/i18n/translate";
import type { DayKey } from "@/platform/today";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { toast } from "@/ui/notices/toast";
import { useDisclosure } from "@/ui/use-disclosure";

interface FoodRemoval {
  isoDate: DayKey;
  onRemoved?: () => void;
}

/** Deletes a logged food with its whole log, after a confirmation that lists all foods in it. */
export function useFoodRemoval({ isoDate, onRemoved }: FoodRemoval) {
  const { t, locale } = useI18n();
  const { mutateAsync: removeMeal } = useRemoveMeal();
  const { opened: asked, open: ask, close: closeQuestion } = useDisclosure<SoloSlotFood>();
  // Keeps the dialog's text during its closing animation.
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
    /** Without a confirmation. */
    remove,
    busyLogId,
    dialog: (
      <ConfirmDialog
        open={asked !== null}
        title={t("coach.nutrition.deleteFoodTitle")}
        body={t("app.nutrition.deleteFoodConfirm", { foodName: joinNames(names, t) })}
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
