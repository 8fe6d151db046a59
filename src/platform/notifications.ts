import * as Notifications from "expo-notifications";
import { readDeviceItem, writeDeviceItem } from "./storage/device-storage";

export type NotificationData = Record<string, unknown>;

/** A tap on a notification or on one of its buttons. */
export interface NotificationTap {
  data: NotificationData;
  /** The payload of the push, which may contain more than `data`. */
  pushed: NotificationData;
  /** The chosen button, or null for a tap on the notification. */
  actionId: string | null;
  typed: string;
}

export const pushSupported = true;

/** Creates the channels under which Android lists the app's notifications, or renames them. */
export async function setUpChannels(names: { messages: string }): Promise<void> {
  await Notifications.setNotificationChannelAsync("default", {
    name: "Korvane",
    importance: Notifications.AndroidImportance.DEFAULT,
  });
  await Notifications.setNotificationChannelAsync("messages", {
    name: names.messages,
    importance: Notifications.AndroidImportance.HIGH,
    vibrationPattern: [0, 250, 150, 250],
    lockscreenVisibility: Notifications.AndroidNotificationVisibility.PUBLIC,
  });
}

/** The permission's status: "granted", "denied" or "undetermined". Asks the person only if told to. */
export async function notificationPermission({ ask }: { ask: boolean }): Promise<string> {
  const { status } = await Notifications.getPermissionsAsync();
  if (status === "granted" || !ask) return status;
  return (await Notifications.requestPermissionsAsync()).status;
}

/** The device's push token, or null if there is none. */
export const devicePushToken = async (): Promise<string | null> =>
  (await Notifications.getDevicePushTokenAsync()).data || null;

/** Invalidates the device's push token: pushes to it no longer arrive, whoever sends them. */
export const dropDevicePushToken = (): Promise<void> => Notifications.unregisterForNotificationsAsync();

/** Gives notifications of a category one button that takes a typed reply. */
export async function setReplyAction(
  category: string,
  actionId: string,
  labels: { title: string; send: string; placeholder: string },
): Promise<void> {
  await Notifications.setNotificationCategoryAsync(category, [
    {
      identifier: actionId,
      buttonTitle: labels.title,
      textInput: { submitButtonTitle: labels.send, placeholder: labels.placeholder },
      options: { opensAppToForeground: true },
    },
  ]);
}

/** Decides which notifications show while the app is in the foreground. */
export function showInForeground(shows: (data: NotificationData) => boolean): void {
  Notifications.setNotificationHandler({
    handleNotification: async ({ request }) => {
      const show = shows(request.content.data ?? {});
      return { shouldShowBanner: show, shouldShowList: show, shouldPlaySound: show, shouldSetBadge: false };
    },
  });
}

export function onNotificationReceived(listener: (data: NotificationData) => void): () => void {
  const subscription = Notifications.addNotificationReceivedListener(({ request }) =>
    listener(request.content.data ?? {}),
  );
  return () => subscription.remove();
}

const HEARD = "korvane.heardNotificationTaps";
const HEARD_KEPT = 20;

const heardTaps = (): string[] => (readDeviceItem(HEARD) ?? "").split("\n");

/** A key for each tap: a reminder has the same id every day, and a notification can be answered twice. */
function nameOf({ actionIdentifier, notification, userText }: Notifications.NotificationResponse): string {
  const { date, request } = notification;
  const typed = [...(userText ?? "")].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 1e9, 0);
  return [request.identifier, date, actionIdentifier, typed].join(" ");
}

/** Listens to all taps, including the one that started the app. */
export function onNotificationTap(listener: (tap: NotificationTap) => void): () => void {
  const hear = (response: Notifications.NotificationResponse) => {
    Notifications.clearLastNotificationResponse();
    writeDeviceItem(HEARD, [nameOf(response), ...heardTaps()].slice(0, HEARD_KEPT).join("\n"));
    listener(tapOf(response));
  };
  const early = Notifications.getLastNotificationResponse();
  // Android reports the tap that started the app again when it is reopened from the recent apps.
  if (early && !heardTaps().includes(nameOf(early))) hear(early);
  const subscription = Notifications.addNotificationResponseReceivedListener(hear);
  return () => subscription.remove();
}

function tapOf({
  actionIdentifier,
  notification,
  userText,
}: Notifications.NotificationResponse): NotificationTap {
  const { content, trigger } = notification.request;
  const isPush = trigger !== null && "type" in trigger && trigger.type === "push";
  return {
    data: content.data ?? {},
    pushed: (isPush && (trigger.payload ?? trigger.remoteMessage?.data)) || {},
    actionId: actionIdentifier === Notifications.DEFAULT_ACTION_IDENTIFIER ? null : actionIdentifier,
    typed: userText ?? "",
  };
}

export async function setBadge(count: number): Promise<void> {
  await Notifications.setBadgeCountAsync(count);
}
