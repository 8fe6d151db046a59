import type { QueryClient } from "@tanstack/react-query";
import { type ForgottenDraft, lastTickOf, takeForgottenDrafts } from "@/data/device/workout-drafts";
import { isUnreadable, numberOrZero } from "@/domain/numbers";
import type { LocalizedText } from "@/domain/records";
import { type SessionExercise, sessionExercisesFromDraft } from "@/domain/training/session";
import { withoutHiddenWeights } from "@/domain/training/session-edits";
import { today } from "@/platform/today";
import { createSessionKeeper, type SessionKeeper, type TrainedSoFar } from "./session-draft";

/** An unfinished workout of an earlier day. */
export interface ForgottenWorkout {
  key: string;
  clientId: string;
  routine: { id: string | null; name?: LocalizedText };
  trained: TrainedSoFar & { lastTickAt: number };
  draft: SessionKeeper;
}

/** Shortens an unreadable number to its readable start: "82.5.0" becomes 82.5. */
function readable(text: string | number): string | number {
  if (!isUnreadable(text)) return text;
  const [start = ""] = /^-?\d*\.?\d*/.exec(String(text).trim()) ?? [];
  return isUnreadable(start) ? "" : start;
}

/** Repairs unreadable figures, which the user can't correct any more. */
const withReadableFigures = (exercises: readonly SessionExercise[]): SessionExercise[] =>
  exercises.map((exercise) => ({
    ...exercise,
    setRows: exercise.setRows.map((set) => {
      const weight = readable(set.weightKg);
      return { ...set, reps: readable(set.reps), weightKg: weight, weight };
    }),
  }));

function forgottenWorkout(client: QueryClient, clientId: string, kept: ForgottenDraft): ForgottenWorkout {
  const lastTickAt = lastTickOf(kept);
  const trained = {
    exercises: withReadableFigures(withoutHiddenWeights(sessionExercisesFromDraft(kept.exercises))),
    startedAt: numberOrZero(kept.startedAt) || lastTickAt,
    lastTickAt,
  };
  const { key, name, place, routineId } = kept;
  return {
    key,
    clientId,
    routine: { id: routineId, name },
    trained,
    draft: createSessionKeeper(client, place, kept, trained),
  };
}

/** The latest one with a done set whose key `isWanted`; null if there is none, or reading them fails. */
export async function findForgottenWorkout(
  client: QueryClient,
  clientId: string,
  isWanted: (key: string) => boolean,
): Promise<ForgottenWorkout | null> {
  const drafts = await takeForgottenDrafts({ clientId, dateIso: today() }).catch(() => []);
  const latest = drafts.find(({ key }) => isWanted(key));
  return latest ? forgottenWorkout(client, clientId, latest) : null;
}
