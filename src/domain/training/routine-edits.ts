import type { Exercise, Routine } from "./records";

// The payloads of a routine editor, and which of its rows are expanded.

type Picked = Exercise | string;

interface Picking<Picker> {
  picker: Picker;
  /** Exercises, or only their ids. */
  picked: Picked | readonly Picked[];
}
type Adding = { mode: "add" };
type Replacing = { mode: "replace"; rowId: string };

type Added = Adding & { body: { exerciseIds: string[]; exercises: Exercise[] } };
type Replaced = Replacing & { body: { exerciseId?: string; exercise?: Exercise } };

const isExercise = (picked: Picked | undefined): picked is Exercise => typeof picked === "object";
const idOf = (picked: Picked | undefined) => (isExercise(picked) ? picked.id : picked);

/** The request that adds the picked exercises to a routine, or replaces one of its exercises. */
export function pickerPayload(picking: Picking<Adding>): Added;
export function pickerPayload(picking: Picking<Replacing>): Replaced;
export function pickerPayload({ picker, picked }: Picking<Adding | Replacing>): Added | Replaced {
  const all = [picked].flat() as Picked[];
  if (picker.mode === "replace") {
    const [first] = all;
    const body = { exerciseId: idOf(first), ...(isExercise(first) && { exercise: first }) };
    return { mode: "replace", rowId: picker.rowId, body };
  }
  const exerciseIds = all.flatMap((one) => idOf(one) ?? []);
  return { mode: "add", body: { exerciseIds, exercises: all.filter(isExercise) } };
}

/** A routine can't be without a name. */
export function titlePatch(title: string | null | undefined): { name: string } | null {
  const name = title?.trim();
  return name ? { name } : null;
}

/** A description can be emptied. */
export const descriptionPatch = (description: string | null | undefined): { description: string } => ({
  description: description ?? "",
});

interface TypedTexts {
  /** Null until edited: the server's text may be newer than the one shown. */
  title: string | null;
  description: string | null;
}

/** Both texts at once, for an editor that closes. Null where there is nothing to save. */
export function flushPatch({ title, description }: TypedTexts): Routine | null {
  const typed = { ...titlePatch(title), ...(description !== null && { description }) };
  return Object.keys(typed).length > 0 ? typed : null;
}

export const toggleExpanded = (expandedIds: readonly string[], rowId: string): string[] =>
  expandedIds.includes(rowId) ? expandedIds.filter((id) => id !== rowId) : [...expandedIds, rowId];

/** Compares only the number of expanded rows, so the caller has to drop the ids of removed ones. */
export const toggleExpandAll = (
  expandedIds: readonly string[],
  rows: readonly { id?: string }[],
): string[] => (expandedIds.length === rows.length ? [] : rows.flatMap(({ id }) => id ?? []));

// Ready for use: no screen needs it yet.
/** Another record replaces the texts shown; after a refetch of the same one, the typed texts stay. */
export const shouldAdoptServerValues = (
  adoptedId: string | null | undefined,
  serverId: string | null | undefined,
): boolean => Boolean(serverId) && serverId !== adoptedId;
