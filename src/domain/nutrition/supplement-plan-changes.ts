import { entriesToPayload, type SupplementPlanEntry } from "./supplement-timings";

/** What somebody has changed in a supplement plan; all else is as the server has it. */
export interface SupplementPlanChanges {
  /** New entries and those with another dose, timing or note. */
  put: readonly SupplementPlanEntry[];
  /** The supplements taken out of the plan. */
  removed: readonly string[];
}

const sameEntry = (one: SupplementPlanEntry, other: SupplementPlanEntry | undefined): boolean => {
  const [first, second] = entriesToPayload(other ? [one, other] : [one]);
  return (
    first?.dosage === second?.dosage && first?.timing === second?.timing && first?.notes === second?.notes
  );
};

const byId = (entries: readonly SupplementPlanEntry[]) =>
  new Map(entries.map((entry) => [entry.supplementId, entry]));

export function supplementPlanChanges(
  saved: readonly SupplementPlanEntry[],
  edited: readonly SupplementPlanEntry[],
): SupplementPlanChanges {
  const before = byId(saved);
  const after = byId(edited);
  return {
    put: edited.filter((entry) => !sameEntry(entry, before.get(entry.supplementId))),
    removed: [...before.keys()].filter((id) => !after.has(id)),
  };
}

/** The plan as the server has it by now, with somebody's changes. */
export function withSupplementPlanChanges(
  saved: readonly SupplementPlanEntry[],
  { put, removed }: SupplementPlanChanges,
): SupplementPlanEntry[] {
  const before = byId(saved);
  const changed = byId(put);
  return [
    ...saved
      .filter(({ supplementId }) => !removed.includes(supplementId))
      .map((entry) => changed.get(entry.supplementId) ?? entry),
    ...put.filter(({ supplementId }) => !before.has(supplementId)),
  ];
}
