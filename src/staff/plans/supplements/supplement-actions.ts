import type { Supplement } from "@/domain/nutrition/records";

/** Callbacks for a supplement while a client's plan is edited. */
export interface SupplementActions {
  onOpenDetail?: (supplement: Supplement) => void;
  onAdd?: (supplement: Supplement) => void;
  onRemove?: (supplement: Supplement) => void;
}

/** The same for a list, with the supplements of the plan. */
export interface SupplementListActions extends SupplementActions {
  assignedIds: ReadonlySet<string>;
  /** The supplement that is being added or removed. */
  pendingId: string | null;
}
