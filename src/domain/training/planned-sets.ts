import { type AllFields, allFields } from "../all-fields";
import { numberOrNull, numberOrZero } from "../numbers";
import type { Numeric } from "../records";
import { recordsIn } from "./lists";
import type { RepRange, RoutineExercise, RoutineExerciseNotes, SetRow } from "./records";

export const DEFAULT_SET_COUNT = 3;
export const DEFAULT_REPS = 10;

/** The choice that stands for no reps in reserve. */
export const RIR_UNSET = "—";
export const RIR_OPTIONS = [RIR_UNSET, "0", "1", "2", "3", "4", "5+"] as const;

/** What is planned for one set; null where nothing is. Reps may be a range that someone typed. */
export interface PlannedSet extends AllFields<SetValues, "weight"> {
  weightKg: number | null;
  reps: number | string | null;
  rir: string | null;
}

/** An exercise row of a routine, a form or a session, as far as its planned sets go. */
export interface PlannedRow {
  sets?: Numeric;
  setRows?: readonly (SetRow & { weightKg?: Numeric })[] | null;
  notes?: RoutineExercise["notes"];
}

/** The row's notes where they are a record; older rows keep a plain text there. */
export const planNotesOf = (row: PlannedRow): RoutineExerciseNotes =>
  row.notes && typeof row.notes === "object" ? row.notes : {};

/** The row's notes with another text; notes that are a record also hold the planned sets, which stay. */
export const withNote = (notes: PlannedRow["notes"], text: string | null): PlannedRow["notes"] =>
  notes && typeof notes === "object" ? { ...notes, text } : text;

export function repsText(reps: unknown): string {
  if (Array.isArray(reps)) return reps.join("·");
  if (reps === null || typeof reps !== "object") return String(reps ?? "");
  const { min, max, value }: RepRange = reps;
  const [low, high] = [min ?? value ?? "", max ?? ""].map(String);
  return low && high && low !== high ? `${low}–${high}` : low || high || "";
}

/** A number, a range as a text, or null for none. */
export function plannedReps(reps: unknown): number | string | null {
  const text = repsText(reps).trim();
  const number = numberOrNull(text);
  return number === null ? text : number || null;
}

const bySetNumber = (a: SetRow, b: SetRow) => numberOrZero(a.setNumber) - numberOrZero(b.setNumber);

/**
 * The planned sets of a row, whichever way they were saved: set by set, or as a list in its notes. Sets
 * edited one by one are the newer ones where a row has both, since saving a list clears them. A list can't
 * say "nothing planned" and holds a zero instead.
 */
export function plannedSets(row: PlannedRow): PlannedSet[] {
  const setRows = recordsIn(row.setRows).sort(bySetNumber);
  const sets = setRows.length > 0 ? setRows : recordsIn(planNotesOf(row).setTargets);
  return sets.map((set: SetRow & { weightKg?: Numeric }) => ({
    weightKg: numberOrNull(set.weightKg ?? set.weight) || null,
    reps: plannedReps(set.reps),
    rir: set.rir || null,
  }));
}

/** How many sets are planned; rows without planned sets may still say a number. */
export const plannedSetCount = (row: PlannedRow): number =>
  plannedSets(row).length || Math.max(0, numberOrZero(row.sets));

export const defaultSetRows = (count = DEFAULT_SET_COUNT): SetRow[] =>
  Array.from({ length: count }, (_, index) => ({
    setNumber: index + 1,
    weight: null,
    reps: DEFAULT_REPS,
    rir: null,
  }));

/** What can be planned of a set. */
export type SetValues = Omit<SetRow, "id" | "setNumber">;
const SET_VALUES = allFields<keyof SetValues>({ weight: true, reps: true, rir: true });

/** Only the values, and of them only those that are there; null is one. */
export const givenValues = (set: SetValues): SetValues =>
  Object.fromEntries(SET_VALUES.flatMap((field) => (set[field] === undefined ? [] : [[field, set[field]]])));

/** The set that "add a set" appends: like the last one, but for the values given. */
export function nextSetRow(rows: readonly SetRow[], given: SetValues = {}): AllFields<SetRow, "id"> {
  const last = rows.at(-1);
  return {
    setNumber: rows.length + 1,
    weight: given.weight ?? last?.weight ?? null,
    reps: given.reps ?? last?.reps ?? DEFAULT_REPS,
    rir: given.rir ?? last?.rir ?? null,
  };
}

export const renumberSets = <Row extends SetRow>(rows: readonly Row[]): Row[] =>
  rows.map((row, index) => ({ ...row, setNumber: index + 1 }));

const LIST_SET = "legacy-";

/** Whether a set is known by the id that `setRowsOrLegacy` made up for it. */
export const isListSetId = (id: string): boolean => id.startsWith(LIST_SET);

/** The row's sets for editing one by one; sets that were saved another way get ids of their own. */
export function setRowsOrLegacy(row: RoutineExercise): SetRow[] {
  const setRows = recordsIn(row.setRows);
  if (setRows.length > 0) return setRows.sort(bySetNumber);

  const planned = plannedSets(row);
  const count = planned.length || Math.max(1, numberOrZero(row.sets) || DEFAULT_SET_COUNT);
  return Array.from({ length: count }, (_, index): AllFields<SetRow> => {
    const reps = Array.isArray(row.reps) ? (row.reps[index] ?? null) : numberOrNull(row.reps) || null;
    const set = planned[index];
    return {
      id: `${LIST_SET}${row.id ?? "row"}-${index + 1}`,
      setNumber: index + 1,
      weight: set?.weightKg ?? null,
      reps: set ? set.reps : reps,
      rir: set?.rir ?? null,
    };
  });
}

/** "3 × 10", or every set's reps where they differ. */
export function summarizeSets(setRows: readonly SetRow[] | null | undefined) {
  const rows = recordsIn(setRows);
  if (rows.length === 0) return null;
  const different = new Set(rows.flatMap((row) => row.reps ?? []));
  const [first = null] = different;
  const reps = different.size > 1 ? rows.map((row) => row.reps ?? "–").join("·") : first;
  return { sets: rows.length, reps };
}

// Nothing uses this yet.
/** A number typed with plain digits and a decimal point; null for an empty or unreadable text. */
export const parseNumericInput = (text: string | null | undefined): number | null =>
  text ? numberOrNull(text) : null;
