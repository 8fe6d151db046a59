import type { AllFields } from "@/domain/all-fields";
import { filterFields } from "@/domain/filter-fields";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { byPlaceInProgram } from "@/domain/training/program-days";
import type { Program, Routine, RoutineExercise, SetRow } from "@/domain/training/records";
import type { RequestOptions } from "../../server/api";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { failureStatus, isRefusal } from "../failure-kinds";

/** What a person edits of a program or routine, by field. */
export type Content = Record<string, unknown>;

/** Sync state, stored beside the server's own fields. The names stay: phones hold data under them. */
interface SyncFields {
  /**
   * Created on the device, and unknown to the server by this id. The prefix "local-" doesn't tell: a day added here to
   * a server program keeps its id when the data move there.
   */
  local?: boolean;
  /** The server id of a record created here, stored as soon as it exists. */
  serverId?: string;
  /** When the record was last in sync with the server, by a download or an upload. */
  pulledAt?: string;
  /** The server's `updatedAt` that is no conflict: the version edited here, or our own last edit. */
  knownVersion?: string | null;
  /** Snapshot of the content on the server at the last sync or push: what differs from it was edited here. */
  pulled?: Content;
  /** The content of an unanswered push: if the server has it, it is our own edit. */
  sent?: Content;
  /** The ids that the server listed before this record was created there. */
  listedBefore?: string[];
}

export interface DeviceProgram extends Program, SyncFields {
  id: string;
  /** Its days were reordered here, which the server has neither accepted nor refused yet. */
  isOrderDue?: boolean;
}

export interface DeviceRoutine extends Routine, SyncFields {
  id: string;
  /** The program to which it belonged on the server. */
  pulledProgramId?: string | null;
  ownerId?: string | null;
  /** The server id of the conflict copy that holds this version, once it exists. */
  conflictCopyId?: string;
  /** Snapshot of the details last sent to the conflict copy. */
  copied?: Content;
}

/** The latest of some ISO timestamps. */
export const latestOf = (...times: (string | null | undefined)[]): string | undefined =>
  times
    .map((time) => time ?? "")
    .sort()
    .at(-1);

const isMissing = (error: unknown): boolean =>
  failureStatus(error) === 404 || /not found/i.test(String((error as Error | null)?.message ?? ""));

/** Ignores a refusal: the server's record stays as it is. */
export const ignoreRefusal = (work: Promise<unknown>): Promise<unknown> =>
  work.catch((error) => {
    if (!isRefusal(error)) throw error;
  });

type Stored<Item> = Item & { id: string };

const isStored = <Item extends { id?: string }>(record: Item): record is Stored<Item> => Boolean(record.id);

/** The record, or null if the server has none; any other error is thrown. */
export async function recordOrNull<Item extends { id?: string }>(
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

export const nullIfNotFound = <Answer>(work: Promise<Answer>): Promise<Answer | null> =>
  work.catch((error) => {
    if (!isMissing(error)) throw error;
    return null;
  });

const ALL = { limit: 200 };

// Lists are limited, newest first, and public records of others may fill them. So own and assigned records are
// requested by owner.

const madeBy = <Item extends Program | Routine>(
  reply: Parameters<typeof asArray<Item>>[0],
  owner: string | undefined,
): Stored<Item>[] =>
  // A server may ignore the filter.
  asArray(reply)
    .filter(isStored)
    .filter(({ createdById }) => createdById === owner);

export const listMadePrograms = async (options: RequestOptions): Promise<DeviceProgram[]> =>
  madeBy(await programs.list({ ...ALL, mine: true }, options), options.owner);

export const listMadeRoutines = async (options: RequestOptions): Promise<DeviceRoutine[]> =>
  madeBy(await routines.list({ ...ALL, createdById: options.owner }, options), options.owner);

const united = <Item extends { id: string }>(...lists: readonly Item[][]): Item[] => [
  ...new Map(lists.flat().map((record) => [record.id, record])).values(),
];

/** Includes public programs. Assigned ones are found through their days. */
export const listPrograms = async (options: RequestOptions): Promise<DeviceProgram[]> =>
  united(asArray(await programs.list(ALL, options)).filter(isStored), await listMadePrograms(options));

export const listRoutines = async (options: RequestOptions): Promise<DeviceRoutine[]> =>
  united(
    asArray(await routines.list(ALL, options)).filter(isStored),
    await listMadeRoutines(options),
    asArray(await routines.list({ ...ALL, assignedToId: options.owner }, options)).filter(isStored),
  );

/**
 * By creation. Uploads need this order: the server dates a record by its arrival, and the newest program is the active
 * one.
 */
export const oldestFirst = <Item extends DeviceProgram | DeviceRoutine>(all: readonly Item[]): Item[] =>
  [...all].sort((a, b) => (a.createdAt ?? "").localeCompare(b.createdAt ?? ""));

/** The days of a program in their order, standalone workouts by creation. */
export const sortRoutines = (routines: readonly DeviceRoutine[]): DeviceRoutine[] =>
  oldestFirst(routines).sort(byPlaceInProgram);

/** Position, history and counts. */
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

/** The weekly layout of a routine, without fields that were never set. */
export const weekLayoutOf = (routine: Routine): Content =>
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

/** Local fields: the server assigns its own ids, and needs only the exercise's id. */
type OnlyHere = "id" | "localId" | "exercise" | "bodyPart" | "local";

/** A routine's exercises as the server takes them. */
export const exercisesForServer = (exercises: readonly RoutineExercise[] | null | undefined) =>
  asArray(exercises)
    // Some have the id only in the nested `exercise`.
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
      return filterFields(sent, (_, value) => value !== null && value !== undefined);
    });
