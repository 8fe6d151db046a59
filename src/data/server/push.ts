import { translateOutsideReact } from "@/i18n/locale";
import { onAppEvent } from "@/platform/events";
import {
  devicePushToken,
  dropDevicePushToken,
  type NotificationData,
  type NotificationTap,
  notificationPermission,
  onNotificationReceived,
  onNotificationTap,
  pushSupported,
  setBadge,
  setReplyAction,
  setUpChannels,
  showInForeground,
} from "@/platform/notifications";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { getOpenConversationId } from "../device/conversation-requests";
import { readLastSessionUserId } from "../device/last-user";
import { serially } from "../serially";
import { platform } from "./endpoints/platform";
import { withAbortTimeout } from "./exchange";
import { readSessionUser } from "./session-user";

const PERMISSION = "korvane.nativePush.permission";
const TOKEN = "korvane.nativePush.token";
/** The account whose notifications may still arrive on this phone. */
const OWNER = "korvane.nativePush.owner";
/** Set while the server may still send a former account's notifications to this phone. */
const TOKEN_TO_DROP = "korvane.nativePush.tokenToDrop";

const SIGN_OUT_TIMEOUT_MS = 3000;

export type PushPermission = "granted" | "denied" | "default";
export type PushResult = "granted" | "denied" | "unavailable" | "unsupported" | "error";

export const isPushSupported = (): boolean => pushSupported;

/** The permission as it was last read, without asking the phone. */
export function getNotificationPermission(): PushPermission {
  const permission = readDeviceItem(PERMISSION);
  return permission === "granted" || permission === "denied" ? permission : "default";
}

async function readPermission(ask: boolean): Promise<string> {
  const permission = await notificationPermission({ ask });
  writeDeviceItem(PERMISSION, permission === "granted" || permission === "denied" ? permission : null);
  return permission;
}

/** Asks for the permission, unless it is there already. */
export async function requestNativePushPermission(): Promise<"granted" | "denied" | "error"> {
  try {
    return (await readPermission(true)) === "granted" ? "granted" : "denied";
  } catch (error) {
    console.error("[push] native permission failed:", error);
    return "error";
  }
}

/**
 * Creates Android's notification channels, whose names also show in its settings. They have to exist before the first
 * notification.
 */
export const nameNotificationChannels = (
  t: (key: "app.shell.titles.messages") => string = translateOutsideReact,
) => setUpChannels({ messages: t("app.shell.titles.messages") });

/** Pushes are allowed, but registering this phone has failed. It is retried when the phone is online again. */
let isRegistrationOwed = false;

/** Asks for the permission and registers this phone with the server. */
export async function enablePushNotifications(): Promise<PushResult> {
  if (!pushSupported) return "unsupported";
  isRegistrationOwed = false;
  try {
    await nameNotificationChannels();
    if ((await readPermission(true)) !== "granted") return "denied";
    await dropFormerToken();
    const token = await devicePushToken();
    if (!token) return "unavailable";
    writeDeviceItem(TOKEN, token);
    writeDeviceItem(OWNER, readSessionUser());
    await platform.subscribePush({ provider: "fcm", token });
    return "granted";
  } catch (error) {
    isRegistrationOwed = true;
    if (/firebase|googleServicesFile/i.test(messageOf(error))) return "unavailable";
    console.error("[push] native enable failed:", error);
    return "error";
  }
}

/** Ends pushes to this phone. */
export async function disablePushNotifications(): Promise<boolean> {
  try {
    await dropDevicePushToken();
  } catch (error) {
    console.error("[push] native disable failed:", error);
    return false;
  }
  const token = readDeviceItem(TOKEN);
  if (token) await platform.unsubscribePush({ endpoint: `fcm:${token}` }).catch(() => undefined);
  return true;
}

/**
 * Sends the phone's current token to the server if pushes are allowed. Never asks for the permission, never rejects.
 */
export async function syncPushSubscriptionIfGranted(): Promise<void> {
  try {
    if ((await readPermission(false)) === "granted") await enablePushNotifications();
  } catch {
    // The next start tries again.
  }
}

/**
 * Rereads the permission, which may have changed in the phone's settings. If it is newly granted, registers this phone.
 */
export async function renewNotificationPermission(): Promise<void> {
  const before = getNotificationPermission();
  try {
    if ((await readPermission(false)) === "granted" && before !== "granted") await enablePushNotifications();
  } catch {
    // Keeps the permission as last read.
  }
}

/**
 * Unregisters the phone before a sign-out, while there still is a session. If that fails, invalidates the phone's token
 * instead, so that nobody else here reads the account's notifications.
 */
export async function endPushRegistration(): Promise<void> {
  const token = readDeviceItem(TOKEN);
  if (!token) return;
  const abort = new AbortController();
  try {
    const told = platform.unsubscribePush({ endpoint: `fcm:${token}` }, { signal: abort.signal });
    await withAbortTimeout(SIGN_OUT_TIMEOUT_MS, abort, told);
    forgetRegistration();
  } catch {
    giveUpPushToken();
  }
}

/** Invalidates the phone's token, now or when it is online again: whatever the server still sends doesn't arrive. */
export function giveUpPushToken(): void {
  isRegistrationOwed = false;
  const token = readDeviceItem(TOKEN);
  if (!token) return;
  writeDeviceItem(TOKEN_TO_DROP, token);
  tryToDropFormerToken();
}

function forgetRegistration(): void {
  writeDeviceItem(TOKEN, null);
  writeDeviceItem(OWNER, null);
}

const dropFormerToken = (): Promise<void> =>
  serially("push-token", async () => {
    if (readDeviceItem(TOKEN_TO_DROP) === null) return;
    await dropDevicePushToken();
    writeDeviceItem(TOKEN_TO_DROP, null);
    forgetRegistration();
  });

const tryToDropFormerToken = (): void => void dropFormerToken().catch(() => undefined);

tryToDropFormerToken();
onAppEvent("online", () => {
  tryToDropFormerToken();
  if (isRegistrationOwed) void syncPushSubscriptionIfGranted();
});

/** The text that explains why pushes are not on, or null when there is nothing to explain. */
export function pushFailureMessageKey(status: string): string | null {
  switch (status) {
    case "granted":
    case "default":
      return null;
    case "denied":
      return "installGuide.notifDenied";
    case "unsupported":
      return "app.more.notif.errorUnsupported";
    case "unavailable":
      return "app.more.notif.errorPushService";
    default:
      return "app.more.notif.errorGeneric";
  }
}

// The app asks after a sign-in, during onboarding and in its settings; it has no other prompt.

// Ready for use: no screen needs it yet.
export const shouldOfferNotificationPrompt = (): boolean => false;
// Ready for use: no screen needs it yet.
export const isNotifPromptDismissed = (): boolean => true;
// Ready for use: no screen needs it yet.
export const dismissNotifPrompt = (): void => undefined;

export const MESSAGE_NOTIFICATION_CATEGORY = "message";
export const MESSAGE_REPLY_ACTION = "reply";

/** Adds a reply field to notifications of new messages, and labels it and their channel in the current language. */
export async function registerMessageNotificationActions(t: (key: string) => string): Promise<void> {
  try {
    await nameNotificationChannels(t);
    await setReplyAction(MESSAGE_NOTIFICATION_CATEGORY, MESSAGE_REPLY_ACTION, {
      title: t("app.messages.notification.reply"),
      send: t("app.messages.notification.send"),
      placeholder: t("app.messages.notification.replyPlaceholder"),
    });
  } catch (error) {
    console.error("[push] registering message actions failed:", messageOf(error) || error);
  }
}

/** What a tap on a notification asks the app to do. */
export interface NotificationAction {
  url: string;
  actionId: string | null;
  inputValue: string;
  conversationId: string | null;
  billId?: string | null;
}

export function notificationActionFromResponse(tap: NotificationTap, fallback = "/day"): NotificationAction {
  const { data, pushed, actionId, typed } = tap;
  return {
    url: text(data.url) || text(data.link) || text(pushed.url) || fallback,
    actionId,
    inputValue: typed.trim(),
    conversationId: text(data.conversationId) || text(pushed.conversationId) || null,
  };
}

/** The account whose notifications come here, also after its session has ended; null when that isn't known. */
export const notifiedAccount = (): string | null => readDeviceItem(OWNER) ?? readLastSessionUserId();

/** Listens to taps on notifications and their buttons. */
export const initNativePushTapListener = (listener: (action: NotificationAction) => void): (() => void) =>
  onNotificationTap((tap) => listener(notificationActionFromResponse(tap)));

export interface PushMessageData extends NotificationData {
  url?: string;
  link?: string;
  conversationId?: string;
  topic?: string;
}

/** Listens to notifications that arrive while the app is in the foreground. */
export const initNativePushReceivedListener = (listener: (data: PushMessageData) => void): (() => void) =>
  onNotificationReceived(listener);

// The conversation on screen shows its new messages itself.
showInForeground(({ conversationId }) => !conversationId || conversationId !== getOpenConversationId());

export async function setAppIconBadgeCount(count: unknown): Promise<void> {
  await setBadge(Math.max(0, Number(count) || 0)).catch(() => undefined);
}

const text = (value: unknown): string => (value === null || value === undefined ? "" : String(value));

const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error ?? ""));
