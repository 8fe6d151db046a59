import { useState } from "react";

/** The ids of the selected rows. */
export function useCoachRowSelection() {
  const [selectedIds, setSelectedIds] = useState<ReadonlySet<string>>(new Set());
  const toggleOne = (id: string) =>
    setSelectedIds((current) => {
      const next = new Set(current);
      if (!next.delete(id)) next.add(id);
      return next;
    });
  const toggleAll = (ids: readonly string[], allSelected: boolean) =>
    setSelectedIds(new Set(allSelected ? [] : ids));
  const clearSelection = () => setSelectedIds(new Set());
  return { selectedIds, toggleOne, toggleAll, clearSelection };
}
