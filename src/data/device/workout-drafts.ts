import { shiftedDay } from "@/domain/dates";
import type { LocalizedText } from "@/domain/records";
import type { Routine, WorkoutLog } from "@/domain/training/records";
import { type DraftExercise, plannedFromDraft, sessionExercisesFromDraft } from "@/domain/training/session";
import { sessionTotals } from "@/domain/training/set-maths";
import { askBeforeUnload } from "@/platform/browser-back";
import { now } from "@/platform/clock";
import { isDatabasePersistent } from "@/platform/storage/database";
import type { DayKey } from "@/platform/today";
import { getLocalDataOwner } from "./data-owner";
import { listOutbox, syncedServerIdFor, syncedServerIds } from "./outbox";
import { listRecords } from "./records";
import { createStore, delTogether, getMany, keys, set } from "./stores";

/** A workout in progress, stored so that it survives leaving the screen and the app. */
export interface WorkoutDraft {
  exercises: readonly DraftExercise[];
  startedAt: number;
  updatedAt: number;
  /** When a set was ticked last. Drafts of older versions don't say. */
  lastTickAt?: number;
  /** The workout's name, for someone who is asked about it another day. */
  name?: LocalizedText;
  /** The program whose day it is. Drafts of older versions don't say. */
  programId?: string | null;
  /** The log that was about to be created when the workout was finished. */
  log?: LogToBe;
}

/** Identifies a log by its queue entry, and by its date, which is unique. */
export interface LogToBe {
  entryId: string;
  workoutDate: string;
}

/** A draft with the day under which it is stored. Past midnight the workout continues under that day. */
export interface FoundDraft extends WorkoutDraft {
  dateIso: DayKey;
  dayOfWeek: number | null;
}

/** A workout of an earlier day that was never finished. */
export interface ForgottenDraft extends WorkoutDraft {
  key: string;
  place: DraftPlace;
  /** The routine's current id: one created offline gets a new id on upload. */
  routineId: string | null;
}

interface DayInProgress {
  /** All ids that the routine has had: one created offline gets a new id on upload. */
  routineIds: readonly string[];
  dayOfWeek: number | null;
  day: Routine;
}

interface Place {
  /** By default the signed-in account. */
  clientId?: string | null;
  dateIso: DayKey;
}

export interface DraftPlace extends Place {
  routineId?: string | null;
  /** The day of a weekly workout. Each has a draft of its own. */
  dayOfWeek?: number | null;
}

// If its last set is more recent than this, a workout continues after midnight.
const GOES_ON_MS = 3 * 3_600_000;

const store = createStore(
  "korvane-workout-draft",
  "v1",
  "SELECT DISTINCT substr(key, 7, instr(substr(key, 7), ':') - 1) AS owner FROM $table",
);

const NO_ROUTINE = "none";
const keyPrefix = (clientId?: string | null) => `draft:${clientId || getLocalDataOwner() || "self"}:`;
const keyOf = ({ clientId, routineId, dateIso, dayOfWeek }: DraftPlace) =>
  `${keyPrefix(clientId)}${routineId || NO_ROUTINE}:${dateIso}${typeof dayOfWeek === "number" ? `:${dayOfWeek}` : ""}`;
const KEY_END = /^(.*):(\d{4}-\d\d-\d\d)(?::(\d+))?$/;

/**
 * The drafts with a done set that a reload would lose, by their keys: storing them failed, as in a second browser tab,
 * or the database is in memory.
 */
const onlyInMemory = new Map<string, WorkoutDraft>();
askBeforeUnload(() => [...onlyInMemory.keys()].some((key) => key.startsWith(keyPrefix())));

const dayBefore = (dateIso: DayKey): DayKey => shiftedDay(dateIso, -1);

const hasExercises = (draft: Partial<WorkoutDraft> | undefined) => Boolean(draft?.exercises?.length);

export const hasDoneSet = (draft: Partial<WorkoutDraft> | null | undefined): boolean =>
  sessionTotals(sessionExercisesFromDraft(draft?.exercises)).loggedSets > 0;

/** When its last set was done, or if unknown, when it was last changed. */
export const lastTickOf = ({ lastTickAt, updatedAt }: WorkoutDraft): number => lastTickAt ?? updatedAt;

/** Whether a workout begun on `begunOn` is still in progress on `dateIso`. */
const isUnderWay = (begunOn: DayKey, lastTickAt: number, dateIso: DayKey): boolean =>
  // A later day: the clock was ahead then, and has been set right.
  begunOn >= dateIso ||
  // `updatedAt` wouldn't do: finishing the workout changes it, even if the server refuses the log.
  (begunOn === dayBefore(dateIso) && now() - lastTickAt <= GOES_ON_MS);

/** Whether it began on an earlier day and is no longer in progress. */
export const isForgottenDraft = (begunOn: DayKey, lastTickAt: number, dateIso: DayKey): boolean =>
  begunOn < dateIso && !isUnderWay(begunOn, lastTickAt, dateIso);

/** Whether its log is queued, sent or kept on this device. The app may have been closed before it deleted the draft. */
async function isLogged({ log }: WorkoutDraft): Promise<boolean> {
  if (!log) return false;
  // In this order: an entry that arrives gets its server id as it leaves the queue.
  if ((await listOutbox()).some(({ id }) => id === log.entryId)) return true;
  if (await syncedServerIdFor(log.entryId)) return true;
  const keptHere = await listRecords<WorkoutLog>("workoutLog");
  return keptHere.some(({ workoutDate }) => workoutDate === log.workoutDate);
}

interface KeptPlace {
  key: string;
  /** All ids of the routine: one created offline gets a new id on upload. */
  routineIds: string[];
  dateIso: DayKey;
  dayOfWeek: number | null;
}

async function placesOf(clientId: string | null | undefined): Promise<KeptPlace[]> {
  const start = keyPrefix(clientId);
  const serverIds = await syncedServerIds();
  const idsOf = (id: string) => {
    const serverId = serverIds.get(id);
    return serverId ? [serverId, id] : [id];
  };
  return (await keysFrom(start)).flatMap((key) => {
    const [, routineId, dateIso, dayOfWeek] = KEY_END.exec(key.slice(start.length)) ?? [];
    if (!routineId || !dateIso) return [];
    return { key, routineIds: idsOf(routineId), dateIso, dayOfWeek: dayOfWeek ? Number(dayOfWeek) : null };
  });
}

/** Matches the places of a routine, whichever of its ids is given. */
async function placeFilter(routineId: string | null | undefined) {
  const id = routineId || NO_ROUTINE;
  const ids = [id, (await syncedServerIds()).get(id)];
  return ({ routineIds }: Pick<KeptPlace, "routineIds">) => routineIds.some((one) => ids.includes(one));
}

const draftsAt = (places: readonly KeptPlace[]) =>
  getMany<WorkoutDraft>(
    places.map(({ key }) => key),
    store,
  );

/** The workouts in progress on a day, the last changed first. */
async function draftsOf({ clientId, dateIso }: Place): Promise<(FoundDraft & KeptPlace)[]> {
  const places = (await placesOf(clientId)).filter((place) => place.dateIso >= dayBefore(dateIso));
  const kept = await draftsAt(places);
  const found = places
    .flatMap((place, at) => {
      const draft = kept[at];
      return draft && hasExercises(draft) ? { ...draft, ...place } : [];
    })
    .filter((draft) => isUnderWay(draft.dateIso, lastTickOf(draft), dateIso));
  const isOver = await Promise.all(found.map(isLogged));
  return found.filter((_, at) => !isOver[at]).sort((a, b) => b.updatedAt - a.updatedAt);
}

/** The draft of a routine's day; the latest of the routine, if no day of it is named. */
export async function loadWorkoutDraft({
  routineId,
  dayOfWeek,
  ...place
}: DraftPlace): Promise<FoundDraft | null> {
  const isOfRoutine = await placeFilter(routineId);
  const isOfDay = (draft: FoundDraft) => typeof dayOfWeek !== "number" || draft.dayOfWeek === dayOfWeek;
  const found = (await draftsOf(place)).find((draft) => isOfRoutine(draft) && isOfDay(draft));
  if (!found) return null;
  const { key: _key, routineIds: _routineIds, ...draft } = found;
  return draft;
}

/** The draft of exactly this place and day, if a reload would lose it. */
export function unstoredWorkoutDraft(place: DraftPlace): FoundDraft | null {
  const draft = onlyInMemory.get(keyOf(place));
  return draft ? { ...draft, dateIso: place.dateIso, dayOfWeek: place.dayOfWeek ?? null } : null;
}

/**
 * The day of the last unfinished workout, rebuilt from its draft: the program or week may no longer contain that day.
 */
export async function loadDayInProgress(place: Place): Promise<DayInProgress | null> {
  const begun = (await draftsOf(place)).find(
    (draft) => !draft.routineIds.includes(NO_ROUTINE) && hasDoneSet(draft),
  );
  if (!begun) return null;
  const { routineIds, programId, name, exercises, dayOfWeek } = begun;
  const day = { id: routineIds[0], programId, name, exercises: plannedFromDraft(exercises, dayOfWeek) };
  return { routineIds, dayOfWeek, day };
}

export async function saveWorkoutDraft({
  draft,
  ...place
}: DraftPlace & { draft: Omit<WorkoutDraft, "updatedAt"> | null | undefined }): Promise<WorkoutDraft> {
  if (!draft) throw new Error("saveWorkoutDraft needs the draft to store");
  const key = keyOf(place);
  const kept = { ...draft, updatedAt: now() };
  let isPersistent = false;
  try {
    await set(key, kept, store);
    isPersistent = await isDatabasePersistent();
  } finally {
    if (isPersistent || !hasDoneSet(kept)) onlyInMemory.delete(key);
    else onlyInMemory.set(key, kept);
  }
  return kept;
}

/**
 * Unfinished workouts of earlier days with at least one done set, latest first. Also deletes drafts whose log is safe,
 * as the ids of sent entries aren't kept forever.
 */
export async function takeForgottenDrafts({ clientId, dateIso }: Place): Promise<ForgottenDraft[]> {
  const places = await placesOf(clientId);
  const kept = await draftsAt(places);
  const drafts = places.flatMap((place, at) => (kept[at] ? { ...kept[at], ...place } : []));
  const isOver = await Promise.all(drafts.map(isLogged));
  const keysOfLogged = drafts.flatMap(({ key }, at) => (isOver[at] ? key : []));
  await delTogether(keysOfLogged, store);
  return drafts
    .filter((draft, at) => !isOver[at] && hasDoneSet(draft))
    .filter((draft) => isForgottenDraft(draft.dateIso, lastTickOf(draft), dateIso))
    .sort((a, b) => lastTickOf(b) - lastTickOf(a))
    .map(({ routineIds, dateIso: day, dayOfWeek, ...draft }) => {
      const idOf = (id: string | undefined) => (!id || id === NO_ROUTINE ? null : id);
      return {
        ...draft,
        place: { clientId, routineId: idOf(routineIds.at(-1)), dateIso: day, dayOfWeek },
        routineId: idOf(routineIds[0]),
      };
    });
}

/** Deletes a draft, and old ones without a done set, which can't be resumed any more. */
export async function clearWorkoutDraft({
  clientId,
  routineId,
  dateIso,
  dayOfWeek = null,
}: DraftPlace): Promise<void> {
  // Before the rest, which fails in a second browser tab.
  onlyInMemory.delete(keyOf({ clientId, routineId, dateIso, dayOfWeek }));
  const isOfRoutine = await placeFilter(routineId);
  const places = await placesOf(clientId);
  const ofThisDay = places.filter(
    (place) => place.dateIso === dateIso && place.dayOfWeek === dayOfWeek && isOfRoutine(place),
  );
  const longPast = places.filter((place) => place.dateIso < dayBefore(dateIso));
  const kept = await draftsAt(longPast);
  const leftOver = longPast.filter((_, at) => !hasDoneSet(kept[at]));
  const keysToGo = [...ofThisDay, ...leftOver].map(({ key }) => key);
  for (const key of keysToGo) onlyInMemory.delete(key);
  await delTogether(keysToGo, store);
}

export async function clearWorkoutDraftsOf(clientId: string): Promise<void> {
  if (clientId) await delTogether(await keysFrom(keyPrefix(clientId)), store);
}

/**
 * The ids of the routines with a workout in progress on a day, the last changed first; "none" for a workout without a
 * routine.
 */
export const listDraftRoutineIds = async (place: Place): Promise<string[]> => [
  ...new Set((await draftsOf(place)).flatMap(({ routineIds }) => routineIds)),
];

const keysFrom = async (start: string): Promise<string[]> =>
  (await keys<string>(store)).filter((key) => key.startsWith(start));
