import { filterFields } from "../filter-fields";
import { entriesToPayload, type SupplementPlanEntry } from "./supplement-timings";

/** The edits of a supplement plan, to be applied to the server's current version. */
export interface SupplementPlanChanges {
  /** New entries and those with another dose, timing or note. */
  put: readonly SupplementPlanEntry[];
  /** The ids of removed supplements. */
  removed: readonly string[];
  /** The plan before and after editing. */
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

/** Applies only the changed fields of an entry: a note may have been added elsewhere. */
const withEntryChanges = (
  saved: SupplementPlanEntry,
  edited: SupplementPlanEntry,
  before: SupplementPlanEntry | undefined,
): SupplementPlanEntry => ({
  ...saved,
  ...filterFields(edited, (field, value) =>
    before ? value !== before[field as keyof SupplementPlanEntry] : Boolean(value),
  ),
});

/** The server's current plan with the edits applied. */
export function withSupplementPlanChanges(
  saved: readonly SupplementPlanEntry[],
  { put, removed, saved: before, edited }: SupplementPlanChanges,
): SupplementPlanEntry[] {
  const known = byId(saved);
  // From `edited`, not `put`: a trailing blank doesn't count as a change, but has to stay while the next word is typed.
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

/** The same for a template, which keeps the order of the edited version. */
export function withTemplateChanges(
  saved: readonly SupplementPlanEntry[],
  changes: SupplementPlanChanges,
): SupplementPlanEntry[] {
  const places = new Map(changes.edited.map(({ supplementId }, place) => [supplementId, place]));
  const placeOf = ({ supplementId }: SupplementPlanEntry) => places.get(supplementId) ?? places.size;
  return withSupplementPlanChanges(saved, changes).sort((one, other) => placeOf(one) - placeOf(other));
}
