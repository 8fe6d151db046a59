import { offlineTextOr } from "@/data/device/failure-text";
import { createdIdOf } from "@/hooks/core/created-id";
import { useUndoMealLog } from "@/hooks/day/daily-logs";
import { useI18n } from "@/i18n/provider";
import { isSavedOffline } from "@/sync/queued-write-result";
import { haptics } from "@/ui/haptics";
import { toast } from "@/ui/notices/toast";

const UNDO_MS = 6000;

interface MealNotice {
  /** Describes what was logged in more detail than `name`. */
  summary?: string;
  /** Used without a summary, if the meal was stored offline or couldn't be saved. */
  name?: string;
  /** The meal to which a food was added from a list that stays open: the notice offers an undo. */
  addedTo?: string;
  /** The text about completed goals, shown instead of where the food went. */
  goals?: string;
}

/** Reports the outcome of logging a meal, even if the step that started it has closed. */
export function useMealNotices() {
  const { t } = useI18n();
  const { mutateAsync: takeBack } = useUndoMealLog();

  const undo = (answer: unknown) => {
    const id = createdIdOf(answer);
    if (!id) return;
    void takeBack(id).then(
      () => toast.success(t("mobile.addFood.removed"), { yieldsToUndo: true }),
      () => toast.error(t("app.day.plannedFoodTakeError")),
    );
  };

  return async (writing: Promise<unknown>, { summary, name, addedTo, goals }: MealNotice): Promise<void> => {
    try {
      const answer = await writing;
      if (isSavedOffline(answer)) {
        // In a list that stays open, a third line would cover the search field.
        toast.success(t("app.searchSheet.queuedToast"), {
          description: addedTo ? undefined : (summary ?? name),
        });
      } else if (addedTo) {
        const action = createdIdOf(answer) && {
          label: t("mobile.addFood.undo"),
          onClick: () => undo(answer),
        };
        toast.success(goals ?? t("mobile.addFood.addedTo", { meal: addedTo }), {
          description: summary,
          ...(action && { duration: UNDO_MS, action }),
        });
      } else {
        toast.success(goals ?? t("app.searchSheet.loggedToast"), { description: summary });
      }
    } catch (error) {
      void haptics.error();
      toast.error(offlineTextOr(error as Error, t("app.searchSheet.logError")), {
        description: summary ?? name,
      });
    }
  };
}
