import { useState } from "react";
import type { RoutineExercise } from "@/domain/training/records";
import { isTempId } from "@/hooks/training/routine-cache";

interface Followed {
  id: string;
  exerciseId: string | null | undefined;
  /** The id with which the row was first shown. */
  firstId: string;
}

/**
 * Recognises rows whose id has changed. An added row has a temporary id until the server assigns one: the new row with
 * the same exercise is the same row. Removed rows are remembered, as a refused removal brings them back.
 */
export function followRows(before: readonly Followed[], rows: readonly RoutineExercise[]): Followed[] {
  const ids = new Set(rows.map(({ id }) => id));
  const known = new Map(before.map((row) => [row.id, row]));
  const gone = before.filter(({ id }) => !ids.has(id));
  const standIns = gone.filter(({ id }) => isTempId(id));
  const now = rows.map(({ id = "", exerciseId }) => {
    const isNamed = !known.has(id) && !isTempId(id);
    const place = isNamed ? standIns.findIndex((row) => row.exerciseId === exerciseId) : -1;
    const same = place < 0 ? known.get(id) : standIns.splice(place, 1)[0];
    return { id, exerciseId, firstId: same?.firstId ?? id };
  });
  return [...now, ...gone.filter(({ id }) => !isTempId(id))];
}

const namesOf = (rows: readonly Followed[]) => rows.map(({ id, exerciseId }) => `${id} ${exerciseId}`).join();

/** Returns a row's first id: a stable key from the tap that adds the row until it is removed. */
export function useStableIds(rows: readonly RoutineExercise[]): (rowId: string | undefined) => string {
  const [followed, setFollowed] = useState<Followed[]>([]);
  const next = followRows(followed, rows);
  const isSame = namesOf(next) === namesOf(followed);
  if (!isSame) setFollowed(next);
  return (rowId = "") => followed.find(({ id }) => id === rowId)?.firstId ?? rowId;
}
