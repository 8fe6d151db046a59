import { getLocalDataOwner } from "@/data/device/data-owner";
import {
  keepGuestHealthAccess,
  keepGuestTopics,
  takeGuestPermissions,
} from "@/data/device/guest-permissions";
import { users } from "@/data/server/endpoints/users";
import {
  enablePushNotifications,
  requestNativePushPermission,
  syncPushSubscriptionIfGranted,
} from "@/data/server/push";
import { normalizeNotificationTopics } from "@/domain/notification-topics";
import type { PermissionOutcome, TopicChoice } from "@/domain/onboarding/answers";
import { rememberHealthWanted } from "@/health/auto-sync";
import {
  isAppleHealthAvailable,
  requestAppleHealthAccess,
  syncAppleHealth,
} from "@/hooks/health/health-sync";
import { translateOutsideReact } from "@/i18n/locale";
import { notice } from "@/platform/notice";

const ignore = (): void => undefined;

/** The page is always shown: only connecting tells whether the phone has a health store. */
export const isHealthStepAvailable = (): boolean => true;

const saveTopics = (topics: TopicChoice): Promise<unknown> => users.updateMe({ notificationTopics: topics });

async function askForNotifications(signedIn: boolean): Promise<PermissionOutcome> {
  if (!signedIn) return requestNativePushPermission();
  const answer = await enablePushNotifications();
  return answer === "unavailable" ? "error" : answer;
}

/** Saves the chosen reminders and asks for the phone's permission. Never rejects. */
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
    : keepGuestTopics(chosen);
  // Asks without waiting for a slow server, or the phone's dialog would open when the user is somewhere else.
  const answer = await askForNotifications(signedIn).catch(() => "error" as const);
  await saving;
  return answer;
}

/** Asks for access to the phone's health data and, for an account, imports the last days. */
export async function requestOnboardingHealth({
  signedIn,
  userId,
}: {
  signedIn: boolean;
  userId?: string;
}): Promise<PermissionOutcome> {
  const access = await requestAppleHealthAccess();
  // Android limits how often its dialog may open: after an answer here, the tabs don't ask again.
  if (signedIn) await rememberHealthWanted(userId, access);
  if (access !== "granted") return access;
  if (!signedIn) {
    keepGuestHealthAccess();
    return "granted";
  }
  const synced = await syncAppleHealth();
  return synced === "synced" || synced === "empty" ? "granted" : synced;
}

/** Applies the permissions given by a guest to the new account. Never rejects. */
export async function finishPermissionsAfterSignUp(): Promise<void> {
  const { topics, hasHealthAccess } = takeGuestPermissions();
  if (hasHealthAccess) await rememberHealthWanted(getLocalDataOwner(), "granted");
  if (topics !== null) {
    const send = async () => saveTopics(normalizeNotificationTopics(JSON.parse(topics)));
    await send().catch(ignore);
  }
  await syncPushSubscriptionIfGranted().catch(ignore);
  if (hasHealthAccess && isAppleHealthAvailable()) await syncAppleHealth().catch(ignore);
}
