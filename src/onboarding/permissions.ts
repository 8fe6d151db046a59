import { users } from "@/data/server/endpoints/users";
import {
  enablePushNotifications,
  requestNativePushPermission,
  syncPushSubscriptionIfGranted,
} from "@/data/server/push";
import { normalizeNotificationTopics } from "@/domain/notification-topics";
import type { PermissionOutcome, TopicChoice } from "@/domain/onboarding/answers";
import { rememberHealthAccessAsked, rememberHealthPermissionExplained } from "@/health/auto-sync";
import {
  isAppleHealthAvailable,
  requestAppleHealthAccess,
  syncAppleHealth,
} from "@/hooks/health/health-sync";
import { translateOutsideReact } from "@/i18n/locale";
import { notice } from "@/platform/notice";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";

// What was allowed before there was an account to tell.
const TOPICS = "korvane.onboarding.notificationTopics";
const HEALTH_GRANTED = "korvane.onboarding.healthGranted";

const ignore = (): void => undefined;

/** The page is always there: whether the phone has a health store shows when one connects. */
export const isHealthStepAvailable = (): boolean => true;

const saveTopics = (topics: TopicChoice): Promise<unknown> => users.updateMe({ notificationTopics: topics });

async function askForNotifications(signedIn: boolean): Promise<PermissionOutcome> {
  if (!signedIn) return requestNativePushPermission();
  const answer = await enablePushNotifications();
  return answer === "unavailable" ? "error" : answer;
}

/** Keeps the chosen reminders and asks the phone to let them through. Never fails. */
export async function requestOnboardingNotifications({
  signedIn,
  topics,
}: {
  signedIn: boolean;
  topics: TopicChoice;
}): Promise<PermissionOutcome> {
  const chosen = normalizeNotificationTopics(topics);
  const saving = signedIn
    ? saveTopics(chosen).catch(() => {
        notice.error(translateOutsideReact("app.onboarding.permissions.notifications.saveFailed"));
      })
    : writeDeviceItem(TOPICS, JSON.stringify(chosen));
  // A slow server must not put the phone's question off until the person is somewhere else.
  const answer = await askForNotifications(signedIn).catch(() => "error" as const);
  await saving;
  return answer;
}

/** Asks for the phone's health data and, for an account, brings in the last days. */
export async function requestOnboardingHealth({
  signedIn,
  userId,
}: {
  signedIn: boolean;
  userId?: string;
}): Promise<PermissionOutcome> {
  await rememberHealthPermissionExplained().catch(ignore);
  const access = await requestAppleHealthAccess();
  // Android shows its question only so often: whoever has answered it here isn't asked again in the tabs.
  if (signedIn && access !== "unsupported") await rememberHealthAccessAsked(userId).catch(ignore);
  if (access !== "granted") return access;
  if (!signedIn) {
    writeDeviceItem(HEALTH_GRANTED, "1");
    return "granted";
  }
  const synced = await syncAppleHealth();
  return synced === "synced" || synced === "empty" ? "granted" : synced;
}

function take(key: string): string | null {
  const value = readDeviceItem(key);
  writeDeviceItem(key, null);
  return value;
}

/** Passes on to a new account what was allowed before it existed. Never fails. */
export async function finishPermissionsAfterSignUp(): Promise<void> {
  const topics = take(TOPICS);
  if (topics !== null) {
    const send = async () => saveTopics(normalizeNotificationTopics(JSON.parse(topics)));
    await send().catch(ignore);
  }
  await syncPushSubscriptionIfGranted().catch(ignore);
  if (take(HEALTH_GRANTED) === "1" && isAppleHealthAvailable()) await syncAppleHealth().catch(ignore);
}
