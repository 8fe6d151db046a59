import type { Routine } from "@/domain/training/records";
import { muscleGroupsLine, sessionMinutes, sessionMuscleGroups } from "@/domain/training/session-muscles";
import { sessionPicture } from "@/domain/training/session-picture";
import { logsByIsoDate } from "@/domain/training/training-week";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { useNextSession } from "./next-session";
import { CACHED_WORKOUT_COUNT, useRecentWorkouts } from "./recent-workouts";

export interface TodaysPlan {
  title: string;
  muscles: string;
  duration: string;
  photo: string | null;
  icon: string | null;
  isToday: boolean;
  isBegun: boolean;
  /** What starting it needs. */
  routine: Routine;
  dayIndex: number | null;
}

/** The session planned for today, else the next one; null when there is none, or today's is done. */
export function useTodaysPlan(): TodaysPlan | null {
  const { t } = useI18n();
  const { session } = useNextSession();
  const { logs } = useRecentWorkouts(CACHED_WORKOUT_COUNT);
  const isDone = logsByIsoDate(logs).has(useToday());
  if (!session || (session.isOfThatDay && isDone)) return null;
  const { name, exercises, routine, dayIndex, isOfThatDay, isBegun } = session;
  const minutes = sessionMinutes(null, exercises.length);
  return {
    title: name,
    muscles: muscleGroupsLine(sessionMuscleGroups(exercises), t, 2),
    duration: minutes ? t("app.day.aboutMinutes", { minutes }) : "",
    ...sessionPicture(exercises),
    isToday: isOfThatDay,
    isBegun,
    routine,
    dayIndex,
  };
}
