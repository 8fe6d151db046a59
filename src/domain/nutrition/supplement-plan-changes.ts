import { fieldsWhere } from "../fields-where";
import { entriesToPayload, type SupplementPlanEntry } from "./supplement-timings";

/** What somebody has changed in a supplement plan; all else is as the server has it. */
export interface SupplementPlanChanges {
  /** New entries and those with another dose, timing or note. */
  put: readonly SupplementPlanEntry[];
  /** The supplements taken out of the plan. */
  removed: readonly string[];
  /** The plan as it was, and as they have made it. */
  saved: readonly SupplementPlanEntry[];
  edited: readonly SupplementPlanEntry[];
}

export const NO_PLAN_CHANGES: SupplementPlanChanges = { put: [], removed: [], saved: [], edited: [] };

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
    saved,
    edited,
  };
}

/** Of an entry, too, only what was changed counts: somebody else may have written a note to it. */
const withEntryChanges = (
  saved: SupplementPlanEntry,
  edited: SupplementPlanEntry,
  before: SupplementPlanEntry | undefined,
): SupplementPlanEntry => ({
  ...saved,
  ...fieldsWhere(edited, (field, value) =>
    before ? value !== before[field as keyof SupplementPlanEntry] : Boolean(value),
  ),
});

/** The plan as the server has it by now, with somebody's changes. */
export function withSupplementPlanChanges(
  saved: readonly SupplementPlanEntry[],
  { put, removed, saved: before, edited }: SupplementPlanChanges,
): SupplementPlanEntry[] {
  const known = byId(saved);
  // As it was typed: a blank is no change, but the next word may follow it.
  const typed = byId(edited);
  const former = byId(before);
  return [
    ...saved
      .filter(({ supplementId }) => !removed.includes(supplementId))
      .map((entry) => {
        const mine = typed.get(entry.supplementId);
        return mine ? withEntryChanges(entry, mine, former.get(entry.supplementId)) : entry;
      }),
    ...put.filter(({ supplementId }) => !known.has(supplementId)),
  ];
}

/** The same for a template, which keeps the order in which somebody put it together. */
export function withTemplateChanges(
  saved: readonly SupplementPlanEntry[],
  changes: SupplementPlanChanges,
): SupplementPlanEntry[] {
  const places = new Map(changes.edited.map(({ supplementId }, place) => [supplementId, place]));
  const placeOf = ({ supplementId }: SupplementPlanEntry) => places.get(supplementId) ?? places.size;
  return withSupplementPlanChanges(saved, changes).sort((one, other) => placeOf(one) - placeOf(other));
}
