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
const channels = new Map<string, string | null>();
export const setNotificationChannelAsync = async (id: string, { name }: { name: string | null }) =>
  void channels.set(id, name);

/** BaseNotificationBuilder.kt: without an existing channel, a notification gets one of the package's own. */
export const channelOf = (identifier: string): string | null => {
  const trigger = scheduled.get(identifier)?.trigger as { channelId?: string } | undefined;
  return channels.get(trigger?.channelId ?? "") ?? "Miscellaneous";
};
export const setNotificationCategoryAsync = async () => null;
export const setNotificationHandler = () => undefined;

/** The app's notifications in the shade. */
export const shade: string[] = [];
export const dismissAllNotificationsAsync = async () => void shade.splice(0);
/** BadgeHelper.kt: a badge of 0 clears the shade. */
export const setBadgeCountAsync = async (count: number) => {
  if (count === 0) await dismissAllNotificationsAsync();
  return true;
};

/** Whether the device reaches the service that gives tokens. */
export const pushService = { isReached: true };
export const getDevicePushTokenAsync = async () => {
  if (pushService.isReached) return { type: "android", data: "device-token" };
  throw new Error("Fetching the token failed: SERVICE_NOT_AVAILABLE");
};
export const unregisterForNotificationsAsync = async () => undefined;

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

/** The tap that started the app. Android reports it again whenever it restores the app from its list of recent ones. */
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
