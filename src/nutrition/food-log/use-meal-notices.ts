import { idOfNew } from "@/hooks/core/id-of-new";
import { isSavedOffline } from "@/hooks/core/outbox-row";
import { useTakeBackMeal } from "@/hooks/day/daily-logs";
import { lastUndo } from "@/hooks/last-undo";
import { useI18n } from "@/i18n/provider";
import { haptics } from "@/ui/haptics";
import { toast } from "@/ui/notices/toast";

const UNDO_MS = 6000;
const tellOfMeal = lastUndo();

interface MealNotice {
  /** What was logged, where its name alone doesn't say enough. */
  summary?: string;
  /** Names the meal in a notice that failed and has no summary. */
  name?: string;
  /** The meal that a food was added to while the list stays open: it can be taken back. */
  addedTo?: string;
  /** The goals that it completes: they stand in place of where it went. */
  goals?: string;
}

/** Says how the writing of a meal went. The step that began it may be gone by then. */
export function useMealNotices() {
  const { t } = useI18n();
  const { mutateAsync: takeBack } = useTakeBackMeal();

  const undo = (answer: unknown) => {
    const id = idOfNew(answer);
    if (!id) return;
    void takeBack(id).then(
      () => toast.success(t("mobile.addFood.removed"), { yieldsToUndo: true }),
      () => toast.error(t("app.day.plannedFoodTakeError")),
    );
  };

  return async (writing: Promise<unknown>, { summary, name, addedTo, goals }: MealNotice): Promise<void> => {
    const tell = (answer: unknown, onClick: () => void) => {
      if (isSavedOffline(answer)) {
        toast.success(t("app.searchSheet.queuedToast"), { description: summary ?? name });
      } else if (addedTo) {
        const action = idOfNew(answer) && { label: t("mobile.addFood.undo"), onClick };
        toast.success(goals ?? t("mobile.addFood.addedTo", { meal: addedTo }), {
          description: summary,
          ...(action && { duration: UNDO_MS, action }),
        });
      } else {
        toast.success(goals ?? t("app.searchSheet.loggedToast"), { description: summary });
      }
    };
    try {
      await tellOfMeal(writing, { takeBack: undo, tell });
    } catch {
      void haptics.error();
      toast.error(t("app.searchSheet.logError"), { description: summary ?? name });
    }
  };
}
