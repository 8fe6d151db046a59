import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useState } from "react";
import {
  type DraftPlace,
  isLeftBehind,
  type LogToBe,
  lastTickOf,
  loadWorkoutDraft,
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
import { type DayKey, today } from "@/platform/today";
import { subscribeToVisibility } from "@/platform/visibility";
import { createDraftKeeper, type DraftKeeper } from "./draft-keeper";
import { workoutDraftWrites } from "./workout-draft";

/** What has been done of a workout so far. */
export interface TrainedSoFar {
  exercises: SessionExercise[];
  startedAt: number;
  /** When a set was ticked last; null before the first one. */
  lastTickAt: number | null;
}

/** A workout as it begins or goes on. Its day stays the same, also when midnight passes. */
export interface BegunSession extends TrainedSoFar {
  dateIso: DayKey;
}

export type SessionKeeper = DraftKeeper<TrainedSoFar, LogToBe>;

interface Whose {
  clientId: string;
  routine: SessionRoutine;
}

const placeOf = ({ clientId, routine }: Whose) => ({
  clientId,
  routineId: routine.id,
  dayOfWeek: routine.dayOfWeek,
});

/** Takes up the workout that was left, or begins it as planned. */
export async function beginSession(whose: Whose): Promise<BegunSession> {
  const { routine } = whose;
  const [startedAt, dateIso] = [now(), today()];
  const draft = await loadWorkoutDraft({ ...placeOf(whose), dateIso }).catch(() => null);
  if (!draft) return { exercises: buildSessionExercises(routine), startedAt, lastTickAt: null, dateIso };
  const exercises = refreshSessionExerciseDetails(sessionExercisesFromDraft(draft.exercises), routine);
  // Who has done none of it yet begins now.
  const isUnderWay = sessionTotals(exercises).loggedSets > 0;
  const begunAt = (isUnderWay && numberOrZero(draft.startedAt)) || startedAt;
  return {
    exercises,
    // Begun while the phone's clock was ahead, it would stand still until then.
    startedAt: Math.min(begunAt, startedAt),
    lastTickAt: isUnderWay ? lastTickOf(draft) : null,
    dateIso: draft.dateIso,
  };
}

/** Writes a workout down on the device, and tells the screens that offer to go on with it. */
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
 * Keeps a workout under way on the device, also when it is left or the app goes out of sight. Who changes nothing in it
 * leaves nothing behind, and gets it anew the next time.
 */
export function useKeptSession(whose: Whose, begun: BegunSession): SessionKeeper {
  const client = useQueryClient();
  const [keeper] = useState(() =>
    createSessionKeeper(client, { ...placeOf(whose), dateIso: begun.dateIso }, whose.routine, begun),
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

/** Calls back when somebody comes back to a workout so late that it is no longer offered to go on with. */
export function useLeftBehind(
  { dateIso }: BegunSession,
  { startedAt, lastTickAt }: TrainedSoFar,
  onLeftBehind: () => void,
): void {
  const look = useEffectEvent(() => {
    if (isLeftBehind(dateIso, lastTickAt ?? startedAt, today())) onLeftBehind();
  });
  useEffect(() => onAppEvent("focus", look), []);
}
