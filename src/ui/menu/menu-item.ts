import type { IconName } from "../icon-names";

/** One entry of a menu. Its value, or else its label, tells it from the others. */
export interface MenuItem {
  value?: unknown;
  label: string;
  /** Stands below the label. */
  detail?: string | null;
  icon?: IconName;
  /** Runs after the menu has gone. */
  onPress?: () => void;
  disabled?: boolean;
  destructive?: boolean;
  /** For the row: see `ControlProps`. */
  isFinal?: boolean;
  /** A count; nothing shows for zero. */
  badge?: string | number;
}
