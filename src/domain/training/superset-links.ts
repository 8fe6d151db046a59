import type { RoutineExercise } from "./records";

// For editors in which a row is linked with the next one: only neighbours count as a superset there.

type Rows = readonly RoutineExercise[];

/** One change of supersets as it is sent: rows join a group, leave theirs, or form a new one. */
export interface SupersetStep {
  routineExerciseIds: string[];
  groupId?: string;
  ungroup?: true;
}

export function isLinkedToNext(rows: Rows, index: number): boolean {
  const groupId = rows[index]?.supersetGroupId;
  return Boolean(groupId) && rows[index + 1]?.supersetGroupId === groupId;
}

/** For each row the letter of its superset: "A" for the first neighbours that belong together, and so on. */
export function supersetLettersOf(rows: Rows): (string | undefined)[] {
  let runs = 0;
  return rows.map((_, index) => {
    const continues = isLinkedToNext(rows, index - 1);
    if (!continues && !isLinkedToNext(rows, index)) return undefined;
    if (!continues) runs += 1;
    return String.fromCharCode(64 + runs);
  });
}

const idsOf = (rows: Rows): string[] => rows.flatMap(({ id }) => id ?? []);

/** The requests that link a row with the next one, or remove the link between them; to be sent one after the other. */
export function supersetLinkPlan(rows: Rows, index: number): SupersetStep[] {
  const current = rows[index];
  const next = rows[index + 1];
  if (!current || !next) return [];
  if (isLinkedToNext(rows, index)) return cutAfter(rows, index);
  if (current.supersetGroupId)
    return [{ routineExerciseIds: idsOf([next]), groupId: current.supersetGroupId }];
  if (next.supersetGroupId) return [{ routineExerciseIds: idsOf([current]), groupId: next.supersetGroupId }];
  return [{ routineExerciseIds: idsOf([current, next]) }];
}

/** Splits a superset: rows before the cut keep the group, those after it get a new one, and a single row gets none. */
function cutAfter(rows: Rows, index: number): SupersetStep[] {
  let start = index;
  while (isLinkedToNext(rows, start - 1)) start -= 1;
  let end = index + 1;
  while (isLinkedToNext(rows, end)) end += 1;
  const head = idsOf(rows.slice(start, index + 1));
  const tail = idsOf(rows.slice(index + 1, end + 1));
  const steps: SupersetStep[] = [{ routineExerciseIds: tail, ungroup: true }];
  if (tail.length > 1) steps.push({ routineExerciseIds: tail });
  if (head.length < 2) steps.push({ routineExerciseIds: head, ungroup: true });
  return steps;
}

/** The list with one item at another place. */
export const moveItem = <Item>(list: readonly Item[], from: number, to: number): Item[] => {
  const rest = list.filter((_, index) => index !== from);
  return [...rest.slice(0, to), ...list.slice(from, from + 1), ...rest.slice(to)];
};

export type SupersetAction =
  | { type: "ungroup" | "group"; routineExerciseIds: string[] }
  | { type: "seed"; seed: string }
  | { type: "clearSeed" };

interface SupersetTap {
  /** The row tapped before, waiting for a partner. */
  seed?: string | null;
  rowId: string;
  alreadyGrouped?: boolean;
}

/**
 * The action of a row's superset button in editors that can join any two rows: the first tap selects a row, a tap on
 * another one joins both.
 */
export function nextSupersetAction({ seed, rowId, alreadyGrouped }: SupersetTap): SupersetAction {
  if (alreadyGrouped) return { type: "ungroup", routineExerciseIds: [rowId] };
  if (!seed) return { type: "seed", seed: rowId };
  if (seed === rowId) return { type: "clearSeed" };
  return { type: "group", routineExerciseIds: [seed, rowId] };
}
