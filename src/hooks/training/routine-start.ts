import type { QueryClient } from "@tanstack/react-query";
import { useRef } from "react";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { loadWorkoutDraft } from "@/data/device/workout-drafts";
import { withTimeout } from "@/data/server/exchange";
import { queryKeys } from "@/data/server/query-keys";
import { type Reply, unwrap } from "@/domain/replies";
import { dayHasExercises, trainingDaysFromRoutine } from "@/domain/training/active-plan";
import { recordsIn } from "@/domain/training/lists";
import type { Routine } from "@/domain/training/records";
import { today } from "@/platform/today";
import { useWrite } from "../core/write";
import { programRepository } from "./program-repository";

// Timeout for the latest version of a routine, after which a workout starts from the cached one. In device-only mode
// there is none.
const LONGEST_WAIT = 1000;

const hasExercises = (routine: Routine | null): boolean => recordsIn(routine?.exercises).length > 0;

/**
 * Whether a routine still contains what was chosen. If that is one day of a week, the whole week doesn't count: it
 * would start with another day.
 */
function isChosenIn(chosen: Routine, routine: Routine | null): boolean {
  const days = trainingDaysFromRoutine(chosen);
  if (days.length === 1 && trainingDaysFromRoutine(routine).length > 1) return false;
  return days.some(({ dayOfWeek }) => dayHasExercises(routine, dayOfWeek));
}

const isUnderWay = async ({ id }: Routine): Promise<boolean> =>
  (await loadWorkoutDraft({ routineId: id, dateIso: today() }).catch(() => null)) !== null;

async function withLatestExercises(day: Routine, client: QueryClient): Promise<Routine> {
  const queryKey = queryKeys.routine(day.id);
  const cached = () => unwrap(client.getQueryData<Reply<Routine>>(queryKey));
  const reading = client.fetchQuery({
    queryKey,
    queryFn: () => programRepository.getRoutine(day.id ?? ""),
    // The coach may have changed it a moment ago.
    staleTime: 0,
  });
  const latest = isLocalStorageMode() ? reading : withTimeout(LONGEST_WAIT, reading);
  await latest.catch(() => undefined);
  if (![cached(), day].some(hasExercises)) await reading;
  const known = [cached(), day].find(hasExercises) ?? cached();
  // If the coach has removed the day, or the whole week, while the client is training it, the workout goes on as it
  // was.
  const isLost = hasExercises(day) && !isChosenIn(day, known) && (await isUnderWay(day));
  const routine = isLost ? day : known;
  return { ...day, ...routine, programId: day.programId ?? routine?.programId };
}

/**
 * Starts a workout: passes the chosen routine with its latest exercises to `onStart`. Only one start is prepared at a
 * time, and errors are shown.
 *
 *     const { start, startingId } = useRoutineStart(onStartRoutine);
 */
export function useRoutineStart(onStart: (routine: Routine) => void) {
  const isStarting = useRef(false);
  const { mutate, isPending, variables } = useWrite(
    { write: withLatestExercises },
    { tellFailure: "app.library.error" },
  );
  const start = (day: Routine) => {
    if (isStarting.current) return;
    isStarting.current = true;
    // These callbacks run only while the screen is mounted: who has left it doesn't want to train any more.
    mutate(day, {
      onSuccess: onStart,
      onSettled: () => {
        isStarting.current = false;
      },
    });
  };
  return { start, startingId: isPending ? (variables.id ?? null) : null };
}
