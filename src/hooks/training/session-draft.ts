import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useState } from "react";
import {
  type DraftPlace,
  isForgottenDraft,
  type LogToBe,
  lastTickOf,
  loadWorkoutDraft,
  unstoredWorkoutDraft,
} from "@/data/device/workout-drafts";
import { numberOrZero } from "@/domain/numbers";
import {
  buildSessionExercises,
  refreshSessionExerciseDetails,
  type SessionExercise,
  type SessionRoutine,
  sessionExercisesFromDraft,
} from "@/domain/training/session";
import { sessionTotals } from "@/domain/training/set-maths";
import { now } from "@/platform/clock";
import { onAppEvent } from "@/platform/events";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";
import { type DayKey, today } from "@/platform/today";
import { createDraftKeeper, type DraftKeeper } from "./draft-keeper";
import { workoutDraftWrites } from "./workout-draft";

/** What has been done of a workout so far. */
export interface TrainedSoFar {
  exercises: SessionExercise[];
  startedAt: number;
  /** When a set was ticked last; null before the first one. */
  lastTickAt: number | null;
}

/** A started or resumed workout. It keeps its day, even after midnight. */
export interface BegunSession extends TrainedSoFar {
  dateIso: DayKey;
}

export type SessionKeeper = DraftKeeper<TrainedSoFar, LogToBe>;

interface ClientRoutine {
  clientId: string;
  routine: SessionRoutine;
}

const placeOf = ({ clientId, routine }: ClientRoutine) => ({
  clientId,
  routineId: routine.id,
  dayOfWeek: routine.dayOfWeek,
});

/** Resumes the stored draft, or starts the workout as planned. */
export async function beginSession(source: ClientRoutine): Promise<BegunSession> {
  const { routine } = source;
  const [startedAt, dateIso] = [now(), today()];
  const place = { ...placeOf(source), dateIso };
  const draft = (await loadWorkoutDraft(place).catch(() => null)) ?? unstoredWorkoutDraft(place);
  if (!draft) return { exercises: buildSessionExercises(routine), startedAt, lastTickAt: null, dateIso };
  const exercises = refreshSessionExerciseDetails(sessionExercisesFromDraft(draft.exercises), routine);
  // As long as no set is done, the workout starts now.
  const isUnderWay = sessionTotals(exercises).loggedSets > 0;
  const begunAt = (isUnderWay && numberOrZero(draft.startedAt)) || startedAt;
  return {
    exercises,
    // If the phone's clock was ahead at the start, the timer would stand still until then.
    startedAt: Math.min(begunAt, startedAt),
    lastTickAt: isUnderWay ? lastTickOf(draft) : null,
    dateIso: draft.dateIso,
  };
}

/** Autosaves a workout on the device, and refreshes the screens that offer to resume it. */
export function createSessionKeeper(
  client: QueryClient,
  place: DraftPlace,
  { name, programId }: Pick<SessionRoutine, "name" | "programId">,
  begun: TrainedSoFar,
): SessionKeeper {
  const drafts = workoutDraftWrites(client);
  return createDraftKeeper<TrainedSoFar, LogToBe>(begun, {
    save: ({ exercises, startedAt, lastTickAt }, log) =>
      drafts.save({
        ...place,
        draft: {
          name,
          programId,
          exercises: exercises.map((one) => ({ ...one, setData: one.setRows })),
          startedAt,
          ...(lastTickAt && { lastTickAt }),
          ...(log && { log }),
        },
      }),
    clear: () => drafts.clear(place),
  });
}

/**
 * Autosaves the running workout, also on unmount and when the app is hidden. Unless something was changed, no draft is
 * stored, and the workout starts anew the next time.
 */
export function useSessionKeeper(source: ClientRoutine, begun: BegunSession): SessionKeeper {
  const client = useQueryClient();
  const [keeper] = useState(() =>
    createSessionKeeper(client, { ...placeOf(source), dateIso: begun.dateIso }, source.routine, begun),
  );
  useEffect(() => {
    const stop = subscribeToVisibility((visibility) => {
      if (visibility === "hidden") void keeper.flush();
    });
    return () => {
      stop();
      void keeper.flush();
    };
  }, [keeper]);
  return keeper;
}

/** Calls `onForgotten` when the user returns to the app so late that the workout can't be resumed any more. */
export function useForgottenSession(
  { dateIso }: BegunSession,
  { startedAt, lastTickAt }: TrainedSoFar,
  onForgotten: () => void,
): void {
  const check = useEffectEvent(() => {
    if (isForgottenDraft(dateIso, lastTickAt ?? startedAt, today())) onForgotten();
  });
  useEffect(() => onAppEvent("focus", check), []);
}
