import type { IconName } from "../icon-names";

/** A menu entry, identified by its value, or else by its label. */
export interface MenuItem {
  value?: unknown;
  label: string;
  /** Shown below the label. */
  detail?: string | null;
  icon?: IconName;
  /** Runs after the menu has gone. */
  onPress?: () => void;
  disabled?: boolean;
  destructive?: boolean;
  /** For the row: see `ControlProps`. */
  isIrreversible?: boolean;
  /** A count; nothing shows for zero. */
  badge?: string | number;
}
