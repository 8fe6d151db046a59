import type { TextKey } from "@/i18n/translate";

/** What screens say about the phone's health store. */
const COPY = {
  platform: "healthConnect",
  nameKey: "mobile.health.healthConnect.name",
  deviceKey: "mobile.health.healthConnect.device",
  syncedKey: "mobile.health.healthConnect.synced",
  deniedKey: "mobile.health.healthConnect.denied",
  daySyncKey: "mobile.health.healthConnect.daySync",
  daySyncedKey: "mobile.health.healthConnect.synced",
  daySyncDeniedKey: "mobile.health.healthConnect.denied",
  daySyncFailedKey: "mobile.health.healthConnect.syncFailed",
  onboardingHintKey: "mobile.health.healthConnect.onboardingHint",
  onboardingAllowKey: "mobile.health.healthConnect.onboardingAllow",
  onboardingPrivacyKey: "mobile.health.healthConnect.onboardingPrivacy",
  onboardingAppKey: "mobile.health.healthConnect.name",
  unsupportedKey: "mobile.health.healthConnect.unsupported",
  installActionKey: "mobile.health.healthConnect.installAction",
  openSettingsActionKey: "mobile.health.healthConnect.openSettingsAction",
} as const satisfies Record<string, TextKey | "healthConnect">;

export type HealthPlatformCopy = typeof COPY;

export const healthPlatformCopy = (): HealthPlatformCopy => COPY;

// Ready for use: no screen needs it yet.
/** The name of where a day's values come from; null when it has none. */
export function healthSourceLabelKey(source: string | null | undefined): TextKey | null {
  if (!source) return null;
  const isThisPhone = source === "apple_health" || source === "health_connect";
  return isThisPhone ? COPY.nameKey : "settings.connections.googleHealthShort";
}
