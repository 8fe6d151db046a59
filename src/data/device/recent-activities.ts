import { type ActivityId, DEFAULT_RECENT_ACTIVITY_IDS, findActivityById } from "@/domain/day/activities";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { getLocalDataOwner } from "./data-owner";

const KEY = "korvane.recentActivities";
const OWNER_KEY = "korvane.recentActivitiesOwner";
const MOST = 8;

function storedIds(): unknown[] {
  if (readDeviceItem(OWNER_KEY) !== getLocalDataOwner()) return [];
  try {
    const stored: unknown = JSON.parse(readDeviceItem(KEY) ?? "");
    return Array.isArray(stored) ? stored : [];
  } catch {
    return [];
  }
}

/** What the signed-in account has logged last on this device, the newest first. Ids of another version of the app are left out. */
export function readRecentActivityIds(): ActivityId[] {
  const stored = storedIds();
  if (stored.length === 0) return [...DEFAULT_RECENT_ACTIVITY_IDS];
  return stored.flatMap((id) => findActivityById(id)?.id ?? []).slice(0, MOST);
}

export function pushRecentActivityId(id: ActivityId): void {
  const others = readRecentActivityIds().filter((other) => other !== id);
  writeDeviceItem(OWNER_KEY, getLocalDataOwner());
  writeDeviceItem(KEY, JSON.stringify([id, ...others].slice(0, MOST)));
}

export function forgetRecentActivities(): void {
  writeDeviceItem(OWNER_KEY, null);
  writeDeviceItem(KEY, null);
}
