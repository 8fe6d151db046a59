import type { AllFields } from "@/domain/all-fields";
import { fieldsWhere } from "@/domain/fields-where";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { byPlaceInProgram } from "@/domain/training/program-days";
import type { Program, Routine, RoutineExercise, SetRow } from "@/domain/training/records";
import type { RequestOptions } from "../../server/api";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { failureStatus, isRefusal } from "../failure-kinds";

/** What a person edits of a program or routine, by field. */
export type Content = Record<string, unknown>;

/** A program or routine on the device, with what syncing keeps beside the server's own fields. */
interface SyncFields {
  /**
   * Made on the device, and not known to the server by this id. That the id begins with "local-" doesn't say so: a day made
   * here in a program of the server keeps its id when the data move there.
   */
  local?: boolean;
  /** The server's record of one made here, stored as soon as it exists. */
  serverId?: string;
  /** When the copy was taken or last agreed with the server. */
  pulledAt?: string;
  /** The server's version that is no conflict: the one edited here, or our own last edit. */
  knownVersion?: string | null;
  /** The content that the server held when the two last agreed. */
  pulled?: Content;
  /** What was on its way when an answer got lost: found on the server, it is ours. */
  sent?: Content;
  /** The ids that the server listed before this record was created there. */
  listedBefore?: string[];
}

export interface DeviceProgram extends Program, SyncFields {
  id: string;
  /** Its days were put into another order here, which the server has neither taken nor refused yet. */
  isOrderDue?: boolean;
}

export interface DeviceRoutine extends Routine, SyncFields {
  id: string;
  /** The program to which it belonged on the server. */
  pulledProgramId?: string | null;
  ownerId?: string | null;
  /** The copy that keeps this version beside another's, once it exists. */
  conflictCopyId?: string;
}

/** The latest of some times, as records keep them. */
export const latestOf = (...times: (string | null | undefined)[]): string | undefined =>
  times
    .map((time) => time ?? "")
    .sort()
    .at(-1);

const isMissing = (error: unknown): boolean =>
  failureStatus(error) === 404 || /not found/i.test(String((error as Error | null)?.message ?? ""));

/** What the server refuses stays there as it is. */
export const unlessRefused = (work: Promise<unknown>): Promise<unknown> =>
  work.catch((error) => {
    if (!isRefusal(error)) throw error;
  });

type Stored<Item> = Item & { id: string };

const isStored = <Item extends { id?: string }>(record: Item): record is Stored<Item> => Boolean(record.id);

/** The record, or null when the server has none; any other failure is one. */
export async function existing<Item extends { id?: string }>(
  reading: Promise<Reply<Item>>,
): Promise<Stored<Item> | null> {
  try {
    const record = unwrap(await reading);
    return record && isStored(record) ? record : null;
  } catch (error) {
    if (isMissing(error)) return null;
    throw error;
  }
}

export const unlessMissing = <Answer>(work: Promise<Answer>): Promise<Answer | null> =>
  work.catch((error) => {
    if (!isMissing(error)) throw error;
    return null;
  });

const ALL = { limit: 200 };

// What others publish is listed too, the newest first, and may take all the room. So what an account has made and was
// given is asked for by whose it is.

const madeBy = <Item extends Program | Routine>(
  reply: Parameters<typeof asArray<Item>>[0],
  owner: string | undefined,
): Stored<Item>[] =>
  // A server may not know what it is asked for.
  asArray(reply)
    .filter(isStored)
    .filter(({ createdById }) => createdById === owner);

export const listMadePrograms = async (options: RequestOptions): Promise<DeviceProgram[]> =>
  madeBy(await programs.list({ ...ALL, mine: true }, options), options.owner);

export const listMadeRoutines = async (options: RequestOptions): Promise<DeviceRoutine[]> =>
  madeBy(await routines.list({ ...ALL, createdById: options.owner }, options), options.owner);

const united = <Item extends { id: string }>(...lists: readonly Item[][]): Item[] => [
  ...new Map(lists.flat().map((one) => [one.id, one])).values(),
];

/** With those of others. What the account was given is known by its days. */
export const listPrograms = async (options: RequestOptions): Promise<DeviceProgram[]> =>
  united(asArray(await programs.list(ALL, options)).filter(isStored), await listMadePrograms(options));

export const listRoutines = async (options: RequestOptions): Promise<DeviceRoutine[]> =>
  united(
    asArray(await routines.list(ALL, options)).filter(isStored),
    await listMadeRoutines(options),
    asArray(await routines.list({ ...ALL, assignedToId: options.owner }, options)).filter(isStored),
  );

/**
 * As they were made. The server dates a record by its arrival, and the newest program is the one that somebody trains
 * with.
 */
export const oldestFirst = <Item extends DeviceProgram | DeviceRoutine>(all: readonly Item[]): Item[] =>
  [...all].sort((a, b) => (a.createdAt ?? "").localeCompare(b.createdAt ?? ""));

/** The days of a program in their order, and workouts that stand for themselves as they were made. */
export const inOrder = (routines: readonly DeviceRoutine[]): DeviceRoutine[] =>
  oldestFirst(routines).sort(byPlaceInProgram);

/** A routine's place, its past, and what is counted in it. */
export type NotContent =
  | "id"
  | "programId"
  | "program"
  | "orderInProgram"
  | "createdById"
  | "origin"
  | "_count"
  | "exerciseCount"
  | "setsCount"
  | "createdAt"
  | "updatedAt"
  | "version"
  | "local";

const WEEK_FIELDS = ["durationWeeks", "daysPerWeek", "sessionNames"] as const;

export type WeekField = (typeof WEEK_FIELDS)[number];

/** How a routine of several days is laid out, as far as that was ever said. */
export const weekOf = (routine: Routine): Content =>
  Object.fromEntries(
    WEEK_FIELDS.flatMap((field) => ((routine[field] ?? null) === null ? [] : [[field, routine[field]]])),
  );

const numberOr = (value: unknown, otherwise: number): number => Number(value) || otherwise;

const setRowForServer = (row: SetRow, index: number): AllFields<SetRow, "id"> => ({
  setNumber: row.setNumber ?? index + 1,
  weight: row.weight ?? null,
  reps: row.reps ?? null,
  rir: row.rir ?? null,
});

/** The server gives ids of its own, and knows the exercise by its id. */
type OnlyHere = "id" | "localId" | "exercise" | "bodyPart" | "local";

/** A routine's exercises as the server takes them. */
export const exercisesForServer = (exercises: readonly RoutineExercise[] | null | undefined) =>
  asArray(exercises)
    // Some name it only inside.
    .map((row) => ({ ...row, exerciseId: row.exerciseId || row.exercise?.id }))
    .filter((row) => row.exerciseId)
    .map((row, index) => {
      const setRows = asArray(row.setRows).map(setRowForServer);
      const sent: AllFields<RoutineExercise, OnlyHere> = {
        exerciseId: row.exerciseId,
        sets: numberOr(row.sets, setRows.length || 1),
        reps: row.reps,
        restSeconds: row.restSeconds,
        notes: row.notes,
        duration: row.duration,
        dayOfWeek: row.dayOfWeek,
        supersetGroupId: row.supersetGroupId,
        order: row.order ?? index,
        setRows,
      };
      return fieldsWhere(sent, (_, value) => value !== null && value !== undefined);
    });
