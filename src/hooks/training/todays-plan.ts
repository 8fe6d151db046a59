import type { Routine } from "@/domain/records";
import { muscleGroupsLine, sessionMinutes, sessionMuscleGroups } from "@/domain/training/session-muscles";
import { sessionPicture } from "@/domain/training/session-picture";
import { trainingDayDisplayName } from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { useWorkoutPlansSelection } from "./workout-plans-selection";

export interface TodaysPlan {
  title: string;
  /** What it trains, and for about how long. */
  subline: string;
  photo: string | null;
  icon: string | null;
  /** What starting it needs. */
  routine: Routine;
  dayOfWeek: number;
}

/** The session planned for today, else the next one; null when there is none. */
export function useTodaysPlan(): TodaysPlan | null {
  const { t } = useI18n();
  const { activeRoutine: routine, session } = useWorkoutPlansSelection({ previewCount: null });
  if (!routine || !session) return null;
  const rows = session.exercises;
  const minutes = sessionMinutes(null, rows.length);
  const parts = [
    muscleGroupsLine(sessionMuscleGroups(rows), t, 2),
    minutes ? t("app.day.aboutMinutes", { minutes }) : "",
  ];
  return {
    title: trainingDayDisplayName(session.dayOfWeek, routine.sessionNames, t),
    subline: parts.filter(Boolean).join(" · "),
    ...sessionPicture(rows),
    routine,
    dayOfWeek: session.dayOfWeek,
  };
}
