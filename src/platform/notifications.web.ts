import type { NotificationData, NotificationTap } from "./notifications";

// The browser build gets no pushes. Everything that asks for them is told so by `pushSupported`.

export const pushSupported = false;

export const setUpChannels = async (_names: { messages: string }): Promise<void> => undefined;
export const notificationPermission = async (_: { ask: boolean }): Promise<string> => "undetermined";
export const devicePushToken = async (): Promise<string | null> => null;
export const dropDevicePushToken = async (): Promise<void> => undefined;
export const setReplyAction = async (_category: string, _actionId: string, _labels: object): Promise<void> =>
  undefined;
export const showInForeground = (_shows: (data: NotificationData) => boolean): void => undefined;
export const onNotificationReceived = (_: (data: NotificationData) => void) => () => undefined;
export const onNotificationTap = (_: (tap: NotificationTap) => void) => () => undefined;
export const setBadge = async (_count: number): Promise<void> => undefined;
