import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { clearOnboardingDraft } from "./onboarding-draft";

// Permissions given by a guest, who has no account yet. They apply to the account that the guest registers, and to no
// other.
const TOPICS = "korvane.onboarding.notificationTopics";
const HEALTH_GRANTED = "korvane.onboarding.healthGranted";

export const keepGuestTopics = (topics: object): boolean => writeDeviceItem(TOPICS, JSON.stringify(topics));

export const keepGuestHealthAccess = (): boolean => writeDeviceItem(HEALTH_GRANTED, "1");

function take(key: string): string | null {
  const value = readDeviceItem(key);
  writeDeviceItem(key, null);
  return value;
}

/** The JSON text of the chosen reminders, and whether health data may be read. Handed out once. */
export const takeGuestPermissions = () => ({
  topics: take(TOPICS),
  hasHealthAccess: take(HEALTH_GRANTED) === "1",
});

/** Forgets a guest's answers and permissions: the next guest on this phone is somebody else. */
export function forgetGuest(): void {
  clearOnboardingDraft();
  takeGuestPermissions();
}
