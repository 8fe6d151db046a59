import { fromIsoDate, shiftedDate, toIsoDate } from "@/domain/dates";
import type { LocalizedText } from "@/domain/records";
import type { Routine, WorkoutLog } from "@/domain/training/records";
import { type DraftExercise, plannedFromDraft, sessionExercisesFromDraft } from "@/domain/training/session";
import { sessionTotals } from "@/domain/training/set-maths";
import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";
import { getLocalDataOwner } from "./data-owner";
import { listOutbox, syncedServerIdFor, syncedServerIds } from "./outbox";
import { listRecords } from "./records";
import { createStore, delTogether, getMany, keys, set } from "./stores";

/** A workout under way, kept so that it outlives leaving the screen and the app. */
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
  /** The log that was about to be made of it when it was finished. */
  log?: LogToBe;
}

/** A log by the entry that carries it to the server, and by its date, which no other log shares. */
export interface LogToBe {
  entryId: string;
  workoutDate: string;
}

/** A draft with the day it is kept under, which a workout past midnight goes on with. */
export interface FoundDraft extends WorkoutDraft {
  dateIso: DayKey;
  dayOfWeek: number | null;
}

/** A workout of an earlier day that was never finished. */
export interface ForgottenDraft extends WorkoutDraft {
  key: string;
  place: DraftPlace;
  /** The routine's id by now: one that was made without a connection gets another when it is sent. */
  routineId: string | null;
}

interface BegunDay {
  /** All that it has had: one that was made without a connection gets another when it is sent. */
  routineIds: readonly string[];
  dayOfWeek: number | null;
  day: Routine;
}

interface Place {
  /** Whose workout it is; the signed-in account's, if nobody is named. */
  clientId?: string | null;
  dateIso: DayKey;
}

export interface DraftPlace extends Place {
  routineId?: string | null;
  /** The day of a weekly workout. Each has a draft of its own. */
  dayOfWeek?: number | null;
}

// A workout with a set done so recently goes on after midnight.
const GOES_ON_MS = 3 * 3_600_000;

const store = createStore(
  "korvane-workout-draft",
  "v1",
  "SELECT DISTINCT substr(key, 7, instr(substr(key, 7), ':') - 1) AS owner FROM $table",
);

const NO_ROUTINE = "none";
const of = (clientId?: string | null) => `draft:${clientId || getLocalDataOwner() || "self"}:`;
const keyOf = ({ clientId, routineId, dateIso, dayOfWeek }: DraftPlace) =>
  `${of(clientId)}${routineId || NO_ROUTINE}:${dateIso}${typeof dayOfWeek === "number" ? `:${dayOfWeek}` : ""}`;
const KEY_END = /^(.*):(\d{4}-\d\d-\d\d)(?::(\d+))?$/;

const dayBefore = (dateIso: DayKey): DayKey => toIsoDate(shiftedDate(fromIsoDate(dateIso), -1));

const hasExercises = (draft: Partial<WorkoutDraft> | undefined) => Boolean(draft?.exercises?.length);

export const hasDoneSet = (draft: Partial<WorkoutDraft> | null | undefined): boolean =>
  sessionTotals(sessionExercisesFromDraft(draft?.exercises)).loggedSets > 0;

/** When its last set was done, as far as that is known. */
export const lastTickOf = ({ lastTickAt, updatedAt }: WorkoutDraft): number => lastTickAt ?? updatedAt;

/** Whether someone who trains that day goes on with a workout of `begunOn`. */
const isUnderWay = (begunOn: DayKey, lastTickAt: number, dateIso: DayKey): boolean =>
  // A later day: the clock was ahead then, and has been set right.
  begunOn >= dateIso ||
  // Finishing it writes it anew, also when the server refuses: only its sets tell how old it is.
  (begunOn === dayBefore(dateIso) && now() - lastTickAt <= GOES_ON_MS);

/** Whether it is of an earlier day, and nobody goes on with it any more. */
export const isLeftBehind = (begunOn: DayKey, lastTickAt: number, dateIso: DayKey): boolean =>
  begunOn < dateIso && !isUnderWay(begunOn, lastTickAt, dateIso);

/** Whether its log is safe. The app may have been ended before it could clear the draft. */
async function isLogged({ log }: WorkoutDraft): Promise<boolean> {
  if (!log) return false;
  // An entry that arrives is known as sent from the moment it leaves the queue.
  if ((await listOutbox()).some(({ id }) => id === log.entryId)) return true;
  if (await syncedServerIdFor(log.entryId)) return true;
  const keptHere = await listRecords<WorkoutLog>("workoutLog");
  return keptHere.some(({ workoutDate }) => workoutDate === log.workoutDate);
}

interface KeptPlace {
  key: string;
  /** All ids of the routine: one that was made without a connection gets another when it is sent. */
  routineIds: string[];
  dateIso: DayKey;
  dayOfWeek: number | null;
}

async function placesOf(clientId: string | null | undefined): Promise<KeptPlace[]> {
  const start = of(clientId);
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

/** Whether a place is one of a routine, by whichever of its ids that is named. */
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

/** The workouts under way on a day, the one changed last first. */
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

/** The day that was trained last and not finished, as its workout tells it: its program or week may have lost it since. */
export async function loadBegunDay(place: Place): Promise<BegunDay | null> {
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
  const kept = { ...draft, updatedAt: now() };
  await set(keyOf(place), kept, store);
  return kept;
}

/**
 * The workouts of earlier days with a done set that were never finished, the latest first. Drafts whose log is safe go on
 * this occasion: the phone doesn't remember for ever what it has sent.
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
    .filter((draft) => isLeftBehind(draft.dateIso, lastTickOf(draft), dateIso))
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

/** Deletes a draft, and with it those of days long past with no set done: nobody can take them up any more. */
export async function clearWorkoutDraft({
  clientId,
  routineId,
  dateIso,
  dayOfWeek = null,
}: DraftPlace): Promise<void> {
  const isOfRoutine = await placeFilter(routineId);
  const places = await placesOf(clientId);
  const ofIt = places.filter(
    (place) => place.dateIso === dateIso && place.dayOfWeek === dayOfWeek && isOfRoutine(place),
  );
  const longPast = places.filter((place) => place.dateIso < dayBefore(dateIso));
  const kept = await draftsAt(longPast);
  const leftOver = longPast.filter((_, at) => !hasDoneSet(kept[at]));
  const keysToGo = [...ofIt, ...leftOver].map(({ key }) => key);
  await delTogether(keysToGo, store);
}

export async function clearWorkoutDraftsOf(clientId: string): Promise<void> {
  if (clientId) await delTogether(await keysFrom(of(clientId)), store);
}

/** The routines of which someone has a workout under way that day, the one changed last first; "none" stands for one without a routine. */
export const listDraftRoutineIds = async (place: Place): Promise<string[]> => [
  ...new Set((await draftsOf(place)).flatMap(({ routineIds }) => routineIds)),
];

const keysFrom = async (start: string): Promise<string[]> =>
  (await keys<string>(store)).filter((key) => key.startsWith(start));
