import type { DraftExercise } from "@/domain/training/session";
import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";
import { getLocalDataOwner } from "./data-owner";
import { createStore, del, delTogether, get, getMany, keys, set } from "./stores";

/** A workout under way, kept so that it outlives leaving the screen and the app. */
export interface WorkoutDraft {
  exercises: readonly DraftExercise[];
  startedAt: number;
  updatedAt: number;
}

interface Place {
  /** Whose workout it is; the signed-in account's, if nobody is named. */
  clientId?: string | null;
  dateIso: DayKey;
}

interface DraftPlace extends Place {
  routineId?: string | null;
}

const store = createStore("korvane-workout-draft", "v1");

const of = (clientId?: string | null) => `draft:${clientId || getLocalDataOwner() || "self"}:`;
const keyOf = ({ clientId, routineId, dateIso }: DraftPlace) =>
  `${of(clientId)}${routineId || "none"}:${dateIso}`;

const hasExercises = (draft: Partial<WorkoutDraft> | undefined) => Boolean(draft?.exercises?.length);

export const loadWorkoutDraft = async (place: DraftPlace): Promise<WorkoutDraft | null> =>
  (await get<WorkoutDraft>(keyOf(place), store)) ?? null;

export async function saveWorkoutDraft({
  draft,
  ...place
}: DraftPlace & { draft: Omit<WorkoutDraft, "updatedAt"> | null | undefined }): Promise<WorkoutDraft> {
  if (!draft) throw new Error("saveWorkoutDraft needs the draft to store");
  const kept = { ...draft, updatedAt: now() };
  await set(keyOf(place), kept, store);
  return kept;
}

export const clearWorkoutDraft = (place: DraftPlace): Promise<void> => del(keyOf(place), store);

export async function clearWorkoutDraftsOf(clientId: string): Promise<void> {
  if (clientId) await delTogether(await keysFrom(of(clientId)), store);
}

/** The routines of which someone has begun a workout that day; "none" stands for one without a routine. */
export async function listDraftRoutineIds({ clientId, dateIso }: Place): Promise<string[]> {
  const start = of(clientId);
  const end = `:${dateIso}`;
  const found = (await keysFrom(start)).filter((key) => key.endsWith(end));
  const drafts = await getMany<WorkoutDraft>(found, store);
  return found.filter((_, at) => hasExercises(drafts[at])).map((key) => key.slice(start.length, -end.length));
}

const keysFrom = async (start: string): Promise<string[]> =>
  (await keys<string>(store)).filter((key) => key.startsWith(start));
