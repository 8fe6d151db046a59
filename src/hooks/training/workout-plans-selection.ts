import { useState } from "react";
import { idInList } from "@/data/device/programs/stable-ids";
import {
  readActiveTrainingDay,
  readActiveTrainingPlanId,
  writeActiveTrainingDay,
  writeActiveTrainingPlanId,
} from "@/data/device/training-choices";
import { asArray } from "@/domain/replies";
import {
  buildWorkoutPlanSlides,
  planWeekDays,
  preferredDayFromIso,
  resolveActiveDay,
  resolveActiveWorkoutRoutine,
  sessionOn,
} from "@/domain/training/active-plan";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { useBrowserValue } from "../browser-value";
import { useClientUserScope } from "../core/user-scope";
import { useOwnWorkouts } from "./own-plans";
import { useWorkoutDayInProgress } from "./program-day-statuses";

interface Wishes {
  /** The selected calendar day; today by default. */
  preferredIso?: string | null;
  /** How many exercises each day names; null for all. */
  previewCount?: number | null;
  /** Prefers the plan's day for that date, if it has exercises, to the one chosen last. */
  lockToPreferredDay?: boolean;
}

interface Choice {
  routineId: string | undefined;
  preferredDay: number;
  /** The day remembered on the device when this routine and weekday came into view. */
  remembered: number | null;
  /** The day chosen since then on this screen. */
  byHand: number | null;
}

/** The plan that a client follows, and which of its days comes next. */
export function useWorkoutPlansSelection({
  preferredIso,
  previewCount,
  lockToPreferredDay = false,
}: Wishes = {}) {
  const { t, locale } = useI18n();
  const today = useToday();
  const { userId } = useClientUserScope();
  const routinesQuery = useOwnWorkouts();
  const planId = useBrowserValue(readActiveTrainingPlanId, null);

  const chosenId = idInList(asArray(routinesQuery.data), planId);
  const activeRoutine = resolveActiveWorkoutRoutine(routinesQuery.data, userId, chosenId);
  const routineId = activeRoutine?.id;
  const preferredDay = preferredDayFromIso(preferredIso ?? today);

  const [held, setChoice] = useState<Choice>();
  let choice = held;
  if (choice?.routineId !== routineId || choice?.preferredDay !== preferredDay) {
    choice = { routineId, preferredDay, remembered: readActiveTrainingDay(routineId), byHand: null };
    setChoice(choice);
  }

  const isForToday = !preferredIso || preferredIso === today;
  const begunDay = useWorkoutDayInProgress(isForToday ? routineId : null);
  const wishes = { remembered: { [routineId ?? ""]: choice?.remembered }, lockToPreferredDay };
  const activeDayOfWeek = choice?.byHand ?? resolveActiveDay(activeRoutine, preferredDay, wishes);
  const days = planWeekDays(activeRoutine);
  const [planSlide = null] = buildWorkoutPlanSlides({
    workoutPlans: activeRoutine ? [activeRoutine] : [],
    activeDayByRoutine: { [routineId ?? ""]: activeDayOfWeek },
    preferredDay,
    translate: t,
    locale,
    previewCount,
  });

  return {
    /** For the loading and error states. */
    routinesQuery,
    planSlide,
    activeRoutine,
    activeDay: days.find(({ dayOfWeek }) => dayOfWeek === activeDayOfWeek) ?? days[0] ?? null,
    /** The day whose workout is in progress, if today is selected; undefined until that is known. */
    begunDay,
    /** What there is to train on that date, or after it. */
    session: sessionOn(activeRoutine, preferredDay, { begun: begunDay, chosen: choice?.remembered }),
    hasPlans: activeRoutine !== null,
    handleActiveDayChange: (id: string, day: number) => {
      writeActiveTrainingDay(id, day);
      if (id !== routineId) return;
      writeActiveTrainingPlanId(id);
      setChoice((old) => old && { ...old, byHand: day });
    },
  };
}
