import { emitAppEvent } from "@/platform/events";
import * as device from "@/platform/notifications";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { setOpenConversationId } from "../device/conversation-requests";
import {
  disablePushNotifications,
  enablePushNotifications,
  endPushRegistration,
  getNotificationPermission,
  giveUpPushToken,
  notificationActionFromResponse,
  renewNotificationPermission,
  setAppIconBadgeCount,
  syncPushSubscriptionIfGranted,
} from "./push";

jest.mock("@/platform/notifications", () => ({
  pushSupported: true,
  setUpChannels: jest.fn(async () => undefined),
  notificationPermission: jest.fn(async () => "granted"),
  devicePushToken: jest.fn(async () => "t1"),
  dropDevicePushToken: jest.fn(async () => undefined),
  showInForeground: jest.fn(),
  setBadge: jest.fn(async () => undefined),
}));

const phone = jest.mocked(device);
const [showsInForeground] = phone.showInForeground.mock.calls[0] ?? [];

/** The requests to the server, and how it responds to them. */
const asked: string[] = [];
let server: "answers" | "refuses" | "is silent" = "answers";
globalThis.fetch = (async (_address: string, { method, body }: RequestInit) => {
  asked.push(`${method} ${body}`);
  if (server === "is silent") await new Promise(() => undefined);
  return new Response("{}", { status: server === "refuses" ? 500 : 200 });
}) as unknown as typeof fetch;

beforeEach(() => {
  asked.length = 0;
  server = "answers";
  jest.clearAllMocks();
  jest.spyOn(console, "error").mockImplementation(() => undefined);
});

it("registers only with the permission, and returns why it failed", async () => {
  phone.notificationPermission.mockResolvedValueOnce("denied");
  expect(await enablePushNotifications()).toBe("denied");
  expect(getNotificationPermission()).toBe("denied");
  phone.notificationPermission.mockResolvedValueOnce("undetermined");
  await syncPushSubscriptionIfGranted();
  expect(getNotificationPermission()).toBe("default");
  expect(asked).toEqual([]);

  expect(await enablePushNotifications()).toBe("granted");
  expect(asked).toEqual(['POST {"provider":"fcm","token":"t1"}']);
  phone.devicePushToken.mockResolvedValueOnce(null);
  expect(await enablePushNotifications()).toBe("unavailable");
  phone.devicePushToken.mockRejectedValueOnce(new Error("Default FirebaseApp is not initialized"));
  expect(await enablePushNotifications()).toBe("unavailable");
  expect(console.error).not.toHaveBeenCalled();
  server = "refuses";
  expect(await enablePushNotifications()).toBe("error");
  // The token is stored all the same, so the server can be told to unsubscribe it.
  expect(await disablePushNotifications()).toBe(true);
  expect(asked.at(-1)).toBe('DELETE {"endpoint":"fcm:t1"}');
});

it("retries a failed registration on reconnect", async () => {
  const reconnect = async () => {
    emitAppEvent("online");
    await new Promise(setImmediate);
  };
  writeDeviceItem("korvane.locale", "de");
  phone.devicePushToken.mockRejectedValueOnce(new Error("SERVICE_NOT_AVAILABLE"));
  expect(await enablePushNotifications()).toBe("error");
  expect(phone.setUpChannels).toHaveBeenCalledWith({ messages: "Nachrichten" });
  await reconnect();
  await reconnect();
  expect(asked).toEqual(['POST {"provider":"fcm","token":"t1"}']);

  phone.devicePushToken.mockRejectedValueOnce(new Error("SERVICE_NOT_AVAILABLE"));
  await enablePushNotifications();
  giveUpPushToken();
  await reconnect();
  expect(asked).toHaveLength(1);
});

it("rereads the permission, and registers only if it is newly granted", async () => {
  phone.notificationPermission.mockResolvedValueOnce("denied");
  await renewNotificationPermission();
  expect([getNotificationPermission(), asked.length]).toEqual(["denied", 0]);
  await renewNotificationPermission();
  await renewNotificationPermission();
  expect([getNotificationPermission(), asked.length]).toEqual(["granted", 1]);
});

it("a sign-out unregisters the phone; if that fails, the token is invalidated before the next registration", async () => {
  writeDeviceItem("korvane.nativePush.token", "t1");
  await endPushRegistration();
  expect(asked).toEqual(['DELETE {"endpoint":"fcm:t1"}']);
  expect(phone.dropDevicePushToken).not.toHaveBeenCalled();

  writeDeviceItem("korvane.nativePush.token", "t1");
  server = "is silent";
  phone.dropDevicePushToken.mockRejectedValue(new Error("offline"));
  jest.useFakeTimers();
  const ended = endPushRegistration();
  await jest.advanceTimersByTimeAsync(3000);
  await ended;
  jest.useRealTimers();
  expect(await enablePushNotifications()).toBe("error");

  server = "answers";
  phone.dropDevicePushToken.mockReset().mockResolvedValue(undefined);
  expect(await enablePushNotifications()).toBe("granted");
  const order = [phone.dropDevicePushToken, phone.devicePushToken].map(
    (step) => step.mock.invocationCallOrder.at(-1) ?? 0,
  );
  expect(order).toEqual([...order].sort((a, b) => a - b));
  expect(readDeviceItem("korvane.nativePush.tokenToDrop")).toBeNull();
});

it.each([
  [{}, {}, { url: "/day", conversationId: null }],
  [{ url: "", link: "/train" }, { url: "/x" }, { url: "/train", conversationId: null }],
  [{}, { url: "/messages?id=7", conversationId: "7" }, { url: "/messages?id=7", conversationId: "7" }],
])("a tap on %j, pushed as %j", (data, pushed, action) =>
  expect(notificationActionFromResponse({ data, pushed, actionId: null, typed: " \n" })).toEqual({
    ...action,
    actionId: null,
    inputValue: "",
  }),
);

it("shows no notification for messages of the open conversation", () => {
  setOpenConversationId("7");
  const shown = [{ conversationId: "7" }, { conversationId: "8" }, {}].map((data) =>
    showsInForeground?.(data),
  );
  expect(shown).toEqual([false, true, true]);
});

it("sets the badge to 0 for a negative or invalid count", async () => {
  for (const count of [-3, "x", null, "4"]) await setAppIconBadgeCount(count);
  expect(phone.setBadge.mock.calls).toEqual([[0], [0], [0], [4]]);
});
