import type { QueryClient } from "@tanstack/react-query";
import { type ForgottenDraft, lastTickOf, takeForgottenDrafts } from "@/data/device/workout-drafts";
import { numberOrZero } from "@/domain/numbers";
import type { LocalizedText } from "@/domain/records";
import { sessionExercisesFromDraft } from "@/domain/training/session";
import { withoutHiddenWeights } from "@/domain/training/session-edits";
import { today } from "@/platform/today";
import { createSessionKeeper, type SessionKeeper, type TrainedSoFar } from "./session-draft";

/** A workout of an earlier day that nobody has finished. */
export interface ForgottenWorkout {
  clientId: string;
  routine: { id: string | null; name?: LocalizedText };
  trained: TrainedSoFar & { lastTickAt: number };
  draft: SessionKeeper;
}

function forgottenWorkout(client: QueryClient, clientId: string, kept: ForgottenDraft): ForgottenWorkout {
  const lastTickAt = lastTickOf(kept);
  const trained = {
    exercises: withoutHiddenWeights(sessionExercisesFromDraft(kept.exercises)),
    startedAt: numberOrZero(kept.startedAt) || lastTickAt,
    lastTickAt,
  };
  const { name, place, routineId } = kept;
  return {
    clientId,
    routine: { id: routineId, name },
    trained,
    draft: createSessionKeeper(client, place, name, trained),
  };
}

/** The latest one with a done set; null where there is none, or none can be read. */
export async function findForgottenWorkout(
  client: QueryClient,
  clientId: string,
): Promise<ForgottenWorkout | null> {
  const [latest] = await takeForgottenDrafts({ clientId, dateIso: today() }).catch(() => []);
  return latest ? forgottenWorkout(client, clientId, latest) : null;
}
