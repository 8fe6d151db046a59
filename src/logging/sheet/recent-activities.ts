import { type ActivityId, DEFAULT_RECENT_ACTIVITY_IDS, findActivityById } from "@/domain/day/activities";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";

const KEY = "korvane.recentActivities";
const MOST = 8;

function storedIds(): unknown[] {
  try {
    const stored: unknown = JSON.parse(readDeviceItem(KEY) ?? "");
    return Array.isArray(stored) ? stored : [];
  } catch {
    return [];
  }
}

/** What was logged last on this device, the newest first. Ids of another version of the app are left out. */
export function readRecentActivityIds(): ActivityId[] {
  const stored = storedIds();
  if (stored.length === 0) return [...DEFAULT_RECENT_ACTIVITY_IDS];
  return stored.flatMap((id) => findActivityById(id)?.id ?? []).slice(0, MOST);
}

export function pushRecentActivityId(id: ActivityId): void {
  const others = readRecentActivityIds().filter((other) => other !== id);
  writeDeviceItem(KEY, JSON.stringify([id, ...others].slice(0, MOST)));
}
