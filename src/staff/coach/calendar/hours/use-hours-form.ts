import { asArray } from "@/domain/replies";
import type { CoachAvailabilityDay } from "@/domain/staff/records";
import { useQueryStatus } from "@/hooks/query-status";
import { usePageForm } from "@/hooks/record-form";
import { useCoachAvailability, useSetCoachAvailability } from "@/hooks/staff/coach-profile";
import {
  CLOSED,
  endsTooEarly,
  groupsFromSchedule,
  isEvenedOut,
  rowsToSchedule,
  scheduleFromGroups,
  scheduleToPayload,
} from "./working-hours";

/** The form of the working hours: stored hours, changes and saving. */
export function useHoursForm(
  onSaved?: () => void,
  /** For a sheet, whose form may stay mounted while it is closed. */
  isOpen?: boolean,
) {
  const availability = useCoachAvailability();
  const queryStatus = useQueryStatus({ availability });
  const rows = asArray(availability.data);
  const stored = queryStatus.isUnknown ? null : groupsFromSchedule(rowsToSchedule(rows));
  const weekday = usePageForm("hours on weekdays", stored?.weekday, CLOSED, isOpen);
  const weekend = usePageForm("hours at the weekend", stored?.weekend, CLOSED, isOpen);
  const groups = { weekday: weekday.fields, weekend: weekend.fields };
  const update = useSetCoachAvailability({
    tellFailure: "coach.settings.saveFailed",
    onError: () => {
      for (const form of [weekday, weekend]) form.failed();
    },
  });

  /** A group of days that wasn't changed here keeps the latest hours. */
  const change = (latest: CoachAvailabilityDay[]) => {
    const stored = groupsFromSchedule(rowsToSchedule(latest));
    return scheduleToPayload(
      scheduleFromGroups({
        weekday: weekday.isChanged ? weekday.fields : stored.weekday,
        weekend: weekend.isChanged ? weekend.fields : stored.weekend,
      }),
    );
  };
  const save = () =>
    update.mutate(
      { change },
      {
        onSuccess: () => {
          for (const form of [weekday, weekend]) form.saved(form.changes);
          onSaved?.();
        },
      },
    );

  return {
    queryStatus,
    groups,
    isEvenedOut: isEvenedOut(rows),
    change: { weekday: weekday.change, weekend: weekend.change },
    isChanged: weekday.isChanged || weekend.isChanged,
    save,
    isSaving: update.isPending,
    // The whole week is sent: hours that aren't loaded would be deleted.
    canSave: !update.isPending && !queryStatus.isUnknown && !Object.values(groups).some(endsTooEarly),
  };
}

export type HoursForm = ReturnType<typeof useHoursForm>;
