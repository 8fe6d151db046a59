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
  /** Whether a supplement is being added or removed. */
  isBusy: (id: string) => boolean;
}
