import { offlineTextOr } from "@/data/device/failure-text";
import type { Appointment } from "@/domain/records";
import { useCompleteSession, useEditSession, useRescheduleSession } from "@/hooks/appointments";
import { useBusyIds } from "@/hooks/busy-ids";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { toast } from "@/ui/notices/toast";

/** Confirms, completes and cancels appointments. */
export function useAppointmentActions(coachId = "") {
  const { t } = useI18n();
  const edit = useEditSession();
  const reschedule = useRescheduleSession();
  const complete = useCompleteSession();
  const { isBusy, during } = useBusyIds();
  const tell = (otherwise: TextKey) => (error: Error) => void toast.error(offlineTextOr(error, t(otherwise)));

  return {
    confirm: (id: string) => {
      // Not if the client has cancelled meanwhile.
      const change = ({ status }: Appointment) => (status === "pending" ? { status: "scheduled" } : null);
      void during(id, edit.mutateAsync({ id, coachId, change })).catch(tell("coach.calendar.saveError"));
    },
    markCompleted: (id: string) =>
      void during(id, complete.mutateAsync(id)).then(
        () => toast.success(t("coach.calendar.completed")),
        tell("coach.calendar.completeError"),
      ),
    cancel: (id: string, done: () => void) =>
      void during(id, reschedule.mutateAsync({ id, status: "cancelled" })).then(
        done,
        tell("coach.calendar.cancelError"),
      ),
    isCancelling: reschedule.isPending,
    isBusy,
  };
}
