import type { IconName } from "../icon-names";

/** An option of a select, a toggle group or tabs. It is selected if its value is identical (`===`). */
export interface SelectOption<Value = unknown> {
  value: Value;
  label: string;
  /** Distinguishes options with the same label. */
  detail?: string | null;
  icon?: IconName;
}
