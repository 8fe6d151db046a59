import { fromIsoDate, shiftedDate, toIsoDate } from "@/domain/dates";
import type { DraftExercise } from "@/domain/training/session";
import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";
import { getLocalDataOwner } from "./data-owner";
import { createStore, del, delTogether, getMany, keys, set } from "./stores";

/** A workout under way, kept so that it outlives leaving the screen and the app. */
export interface WorkoutDraft {
  exercises: readonly DraftExercise[];
  startedAt: number;
  updatedAt: number;
}

/** A draft with the day it is kept under, which a workout past midnight goes on with. */
export interface FoundDraft extends WorkoutDraft {
  dateIso: DayKey;
  dayOfWeek: number | null;
}

interface Place {
  /** Whose workout it is; the signed-in account's, if nobody is named. */
  clientId?: string | null;
  dateIso: DayKey;
}

interface DraftPlace extends Place {
  routineId?: string | null;
  /** The day of a weekly workout. Each has a draft of its own. */
  dayOfWeek?: number | null;
}

// A workout that was changed so recently goes on after midnight.
const GOES_ON_MS = 3 * 3_600_000;

const store = createStore("korvane-workout-draft", "v1");

const of = (clientId?: string | null) => `draft:${clientId || getLocalDataOwner() || "self"}:`;
const keyOf = ({ clientId, routineId, dateIso, dayOfWeek }: DraftPlace) =>
  `${of(clientId)}${routineId || "none"}:${dateIso}${typeof dayOfWeek === "number" ? `:${dayOfWeek}` : ""}`;
const KEY_END = /^(.*):(\d{4}-\d\d-\d\d)(?::(\d+))?$/;

const hasExercises = (draft: Partial<WorkoutDraft> | undefined) => Boolean(draft?.exercises?.length);

/** The workouts under way on a day, those begun that day first and of these the latest. */
async function draftsOf({ clientId, dateIso }: Place): Promise<(FoundDraft & { routineId: string })[]> {
  const start = of(clientId);
  const dayBefore = toIsoDate(shiftedDate(fromIsoDate(dateIso), -1));
  const places = (await keysFrom(start)).flatMap((key) => {
    const [, routineId = "", day = "", dayOfWeek] = KEY_END.exec(key.slice(start.length)) ?? [];
    if (day !== dateIso && day !== dayBefore) return [];
    return { key, routineId, dateIso: day, dayOfWeek: dayOfWeek ? Number(dayOfWeek) : null };
  });
  const kept = await getMany<WorkoutDraft>(
    places.map(({ key }) => key),
    store,
  );
  return places
    .flatMap(({ key: _key, ...place }, at) => {
      const draft = kept[at];
      if (!draft || !hasExercises(draft)) return [];
      const isUnderWay = place.dateIso === dateIso || now() - draft.updatedAt <= GOES_ON_MS;
      return isUnderWay ? { ...draft, ...place } : [];
    })
    .sort((a, b) => b.dateIso.localeCompare(a.dateIso) || b.updatedAt - a.updatedAt);
}

/** The draft of a routine's day; the latest of the routine, if no day of it is named. */
export async function loadWorkoutDraft({
  routineId,
  dayOfWeek,
  ...place
}: DraftPlace): Promise<FoundDraft | null> {
  const isWanted = (draft: FoundDraft & { routineId: string }) =>
    draft.routineId === (routineId || "none") &&
    (typeof dayOfWeek !== "number" || draft.dayOfWeek === dayOfWeek);
  return (await draftsOf(place)).find(isWanted) ?? null;
}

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

/** The routines of which someone has a workout under way that day; "none" stands for one without a routine. */
export const listDraftRoutineIds = async (place: Place): Promise<string[]> => [
  ...new Set((await draftsOf(place)).map(({ routineId }) => routineId)),
];

const keysFrom = async (start: string): Promise<string[]> =>
  (await keys<string>(store)).filter((key) => key.startsWith(start));
