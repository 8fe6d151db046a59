import { useCompleteSession, useEditSession, useRescheduleSession } from "@/hooks/appointments";
import { offlineOr } from "@/hooks/failure-text";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { toast } from "@/ui/notices/toast";

/** What the calendar does with an appointment at one tap. */
export function useAppointmentActions(coachId = "") {
  const { t } = useI18n();
  const edit = useEditSession();
  const reschedule = useRescheduleSession();
  const complete = useCompleteSession();
  const tell = (otherwise: TextKey) => (error: Error) => void toast.error(offlineOr(error, t(otherwise)));

  return {
    confirm: (id: string) =>
      void edit
        // A client who has cancelled meanwhile stays so.
        .mutateAsync({
          id,
          coachId,
          change: ({ status }) => (status === "pending" ? { status: "scheduled" } : null),
        })
        .catch(tell("coach.calendar.saveError")),
    markCompleted: (id: string) =>
      void complete
        .mutateAsync(id)
        .then(() => toast.success(t("coach.calendar.completed")), tell("coach.calendar.completeError")),
    cancel: (id: string, done: () => void) =>
      void reschedule.mutateAsync({ id, status: "cancelled" }).then(done, tell("coach.calendar.cancelError")),
    isCancelling: reschedule.isPending,
    busyIds: [
      edit.isPending ? edit.variables.id : "",
      reschedule.isPending ? reschedule.variables.id : "",
      complete.isPending ? complete.variables : "",
    ],
  };
}
