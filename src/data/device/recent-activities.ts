import { type ActivityId, DEFAULT_RECENT_ACTIVITY_IDS, findActivityById } from "@/domain/day/activities";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { ownItemKey } from "./data-owner";

const ownKey = () => ownItemKey("korvane.recentActivities");
const MOST = 8;

function storedIds(): unknown[] {
  try {
    const stored: unknown = JSON.parse(readDeviceItem(ownKey()) ?? "");
    return Array.isArray(stored) ? stored : [];
  } catch {
    return [];
  }
}

/**
 * The activities last logged by the signed-in account on this device, newest first. Ids unknown to this version are
 * left out.
 */
export function readRecentActivityIds(): ActivityId[] {
  const stored = storedIds();
  if (stored.length === 0) return [...DEFAULT_RECENT_ACTIVITY_IDS];
  return stored.flatMap((id) => findActivityById(id)?.id ?? []).slice(0, MOST);
}

export function pushRecentActivityId(id: ActivityId): void {
  const others = readRecentActivityIds().filter((other) => other !== id);
  writeDeviceItem(ownKey(), JSON.stringify([id, ...others].slice(0, MOST)));
}
