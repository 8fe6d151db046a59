import { useState } from "react";
import { isSameId } from "@/data/device/programs/stable-ids";
import { serially } from "@/data/serially";
import type { Routine } from "@/domain/training/records";
import { moveItem } from "@/domain/training/superset-links";
import { useReorderProgramRoutines } from "@/hooks/training/programs";

/** The days of a program in the order chosen here. A failure restores the server's order. */
export function useDayOrder(programId: string, routines: readonly Routine[]) {
  const { mutateAsync: reorder } = useReorderProgramRoutines({ tellFailure: "app.library.error" });
  const [order, setOrder] = useState<readonly string[] | null>(null);
  const ordered = (order ?? []).flatMap((dayId) => routines.find(({ id }) => isSameId(id, dayId)) ?? []);
  const days = [...ordered, ...routines.filter((day) => !ordered.includes(day))];

  const move = (dayId: string, step: -1 | 1) => {
    const ids = days.flatMap(({ id }) => id ?? []);
    const index = ids.indexOf(dayId);
    if (index < 0 || ids[index + step] === undefined) return;
    const routineIds = moveItem(ids, index, index + step);
    setOrder(routineIds);
    // In sequence, because the later one of two quick moves has to arrive last.
    serially(`days of ${programId}`, () => reorder({ programId, routineIds })).catch(() => setOrder(null));
  };
  return { days, move };
}
