import { useState } from "react";
import type { RoutineExercise } from "@/domain/training/records";
import { isTempId } from "@/hooks/training/routine-cache";

interface Followed {
  id: string;
  exerciseId: string | null | undefined;
  /** What the row was called when it first stood there. */
  firstId: string;
}

/**
 * A row that was added has an id of its own until the server has named it. The one that comes in its place, with the
 * same exercise, is the same row. One that has gone is remembered: a refused removal brings it back.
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

/** Tells by which id a row was first known, so that it stays the same one from the tap that adds it until it goes. */
export function useFirstIds(rows: readonly RoutineExercise[]): (rowId: string | undefined) => string {
  const [followed, setFollowed] = useState<Followed[]>([]);
  const next = followRows(followed, rows);
  const isSame = namesOf(next) === namesOf(followed);
  if (!isSame) setFollowed(next);
  return (rowId = "") => followed.find(({ id }) => id === rowId)?.firstId ?? rowId;
}
