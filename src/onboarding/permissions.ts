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
    : keepGuestTopics(chosen);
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
  const access = await requestAppleHealthAccess();
  // Android shows its question only so often: whoever has answered it here isn't asked again in the tabs.
  if (signedIn) await rememberHealthWanted(userId, access);
  if (access !== "granted") return access;
  if (!signedIn) {
    keepGuestHealthAccess();
    return "granted";
  }
  const synced = await syncAppleHealth();
  return synced === "synced" || synced === "empty" ? "granted" : synced;
}

/** Passes on to a new account what was allowed before it existed. Never fails. */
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
