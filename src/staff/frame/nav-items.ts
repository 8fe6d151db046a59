import type { lazyPart } from "@/frame/lazy";
import type { TextKey } from "@/i18n/translate";
import type { IconName } from "@/ui/icon-names";

/** A screen of a workspace: its row in the drawer, and how the frame holds it. */
export interface AdminNavItem {
  /** In the URL, after the workspace. */
  id: string;
  /** Links to these screens of another workspace lead here. */
  alsoFor?: readonly string[];
  /** Names the row and heads the page. */
  label: TextKey;
  icon: IconName;
  /**
   * `lazyPart(async () => (await import("./dashboard/CoachDashboard")).CoachDashboard)`. It takes no props, and returns
   * its sections side by side.
   */
  screen: ReturnType<typeof lazyPart<object>>;
  /** The drawer puts rows of one group together, under this heading. */
  group?: TextKey;
  /** The screen fills the frame under a small heading, and does its own scrolling. */
  fill?: boolean;
  /** The screen is one long list, which scrolls itself. */
  listScroll?: boolean;
  /** The screen has a heading of its own. */
  ownHeading?: boolean;
}

export interface AdminNavGroup {
  key: string;
  label: TextKey | null;
  items: AdminNavItem[];
}

/** The groups in the order of their first rows. */
export function groupNavItems(items: readonly AdminNavItem[]): AdminNavGroup[] {
  const groups = new Map<string, AdminNavGroup>();
  for (const item of items) {
    const key = item.group ?? "default";
    const group = groups.get(key) ?? { key, label: item.group ?? null, items: [] };
    groups.set(key, group);
    group.items.push(item);
  }
  return [...groups.values()];
}
