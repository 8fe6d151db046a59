// expo-notifications for tests: a phone that allows notifications, and keeps what was scheduled on it.
type Listener = (event: unknown) => void;

const listeners = { received: new Set<Listener>(), response: new Set<Listener>() };
const scheduled = new Map<string, { identifier: string; content: unknown; trigger: unknown }>();

export const AndroidImportance = { DEFAULT: 5, HIGH: 6 };
export const AndroidNotificationVisibility = { PUBLIC: 1 };
export const SchedulableTriggerInputTypes = { DAILY: "daily", TIME_INTERVAL: "timeInterval" };
export const DEFAULT_ACTION_IDENTIFIER = "expo.modules.notifications.actions.DEFAULT";

export const getPermissionsAsync = async () => ({ status: "granted", granted: true });
export const requestPermissionsAsync = getPermissionsAsync;
export const setNotificationChannelAsync = async () => null;
export const setNotificationCategoryAsync = async () => null;
export const setNotificationHandler = () => undefined;
export const setBadgeCountAsync = async () => true;
export const getDevicePushTokenAsync = async () => ({ type: "android", data: "device-token" });
export const unregisterForNotificationsAsync = async () => undefined;
export const dismissAllNotificationsAsync = async () => undefined;

const listen = (kind: keyof typeof listeners) => (listener: Listener) => {
  listeners[kind].add(listener);
  return { remove: () => void listeners[kind].delete(listener) };
};
export const addNotificationReceivedListener = listen("received");
export const addNotificationResponseReceivedListener = listen("response");
let last: unknown = null;
export const getLastNotificationResponse = () => last;
export const clearLastNotificationResponse = () => {
  last = null;
};

/** The app is started by this tap. Android says so again whenever it rebuilds the app from its list of recent ones. */
export const startedBy = (response: unknown) => {
  last = response;
};

/** A push arrives, or a notification is tapped. */
export const happen = (kind: keyof typeof listeners, event: unknown) => {
  for (const listener of [...listeners[kind]]) listener(event);
};

export const scheduleNotificationAsync = async (request: {
  identifier?: string;
  content: unknown;
  trigger: unknown;
}) => {
  const identifier = request.identifier ?? `notification-${scheduled.size + 1}`;
  scheduled.set(identifier, { ...request, identifier });
  return identifier;
};
export const cancelScheduledNotificationAsync = async (identifier: string) =>
  void scheduled.delete(identifier);
export const getAllScheduledNotificationsAsync = async () => [...scheduled.values()];
