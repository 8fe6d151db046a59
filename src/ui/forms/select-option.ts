import type { IconName } from "../icon-names";

/** One choice of a select, a toggle group or tabs. It is chosen when its value is the very same one. */
export interface SelectOption<Value = unknown> {
  value: Value;
  label: string;
  /** Tells it from another of the same name. */
  detail?: string | null;
  icon?: IconName;
}
