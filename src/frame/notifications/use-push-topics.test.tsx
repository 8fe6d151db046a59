import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { users } from "@/data/server/endpoints/users";
import {
  disablePushNotifications,
  enablePushNotifications,
  getNotificationPermission,
  renewNotificationPermission,
  syncPushSubscriptionIfGranted,
} from "@/data/server/push";
import { queryKeys } from "@/data/server/query-keys";
import { I18nProvider } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { withCache } from "../../../test/with-cache";
import { usePushTopics } from "./use-push-topics";

jest.mock("@/data/server/push", () => ({
  isPushSupported: () => true,
  getNotificationPermission: jest.fn(() => "granted"),
  enablePushNotifications: jest.fn(),
  disablePushNotifications: jest.fn(async () => true),
  renewNotificationPermission: jest.fn(async () => undefined),
  syncPushSubscriptionIfGranted: jest.fn(async () => undefined),
  pushFailureMessageKey: (result: string) => (result === "denied" ? "installGuide.notifDenied" : null),
}));
jest.mock("@/data/server/endpoints/users", () => ({
  // The server's topics arrive only by `arrive`.
  users: { me: () => new Promise(() => undefined), updateMe: jest.fn(async () => ({})) },
}));

/** Simulates the server's response. */
let arrive: (topics: Record<string, boolean>) => Promise<void>;

function topics(saved: Record<string, boolean>) {
  const { client, wrapper: Cache } = withCache();
  client.setQueryDefaults(queryKeys.me, { staleTime: Number.POSITIVE_INFINITY });
  client.setQueryData(queryKeys.me, { id: "mia", notificationTopics: saved });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Cache>
      <I18nProvider>{children}</I18nProvider>
    </Cache>
  );
  arrive = (now) =>
    act(async () => {
      client.setQueryData(queryKeys.me, { id: "mia", notificationTopics: now });
      await new Promise((seen) => setTimeout(seen));
    });
  return renderHook(() => usePushTopics(true), { wrapper }).result;
}
const toggle = (result: ReturnType<typeof topics>, id: string) => act(() => result.current.toggle(id));

beforeEach(() => jest.clearAllMocks());

test("of two changed topics only the refused one is rolled back", async () => {
  const result = topics({ water_nudges: true });
  jest.mocked(users.updateMe).mockRejectedValueOnce(new Error("no"));
  await act(async () => {
    await Promise.all([result.current.toggle("meal_reminders"), result.current.toggle("workout_reminder")]);
  });
  expect(["meal_reminders", "workout_reminder", "water_nudges"].map(result.current.isOn)).toEqual([
    false,
    true,
    true,
  ]);
});

test("a topic that was switched here can be switched on another phone afterwards", async () => {
  const result = topics({ water_nudges: false });
  await toggle(result, "water_nudges");
  await arrive({ water_nudges: true });
  await arrive({ water_nudges: false });
  expect(result.current.isOn("water_nudges")).toBe(false);
});

test("switching on a topic requests the missing permission, and saves only if it is granted", async () => {
  jest.mocked(getNotificationPermission).mockReturnValue("default");
  const result = topics({ water_nudges: true });
  expect(result.current.isOn("water_nudges")).toBe(false);

  jest.mocked(enablePushNotifications).mockResolvedValueOnce("denied");
  await toggle(result, "water_nudges");
  expect(users.updateMe).not.toHaveBeenCalled();

  jest.mocked(enablePushNotifications).mockImplementationOnce(async () => {
    jest.mocked(getNotificationPermission).mockReturnValue("granted");
    return "granted";
  });
  await toggle(result, "water_nudges");
  expect(users.updateMe).toHaveBeenCalledWith({ notificationTopics: { water_nudges: true } });
  await waitFor(() => expect(result.current.isOn("water_nudges")).toBe(true));
});

test("the switches are enabled once the permission was granted in the phone's settings", async () => {
  jest.mocked(getNotificationPermission).mockReturnValue("denied");
  const result = topics({ water_nudges: true });
  await waitFor(() => expect(result.current.isBlocked).toBe(true));
  jest.mocked(renewNotificationPermission).mockImplementationOnce(async () => {
    jest.mocked(getNotificationPermission).mockReturnValue("granted");
  });
  act(() => emitAppEvent("focus"));
  await waitFor(() =>
    expect([result.current.isBlocked, result.current.isOn("water_nudges")]).toEqual([false, true]),
  );
});

test("the push registration ends with the last topic, and is restored with the next one", async () => {
  jest.mocked(getNotificationPermission).mockReturnValue("granted");
  const result = topics({ water_nudges: true, meal_reminders: true });
  await toggle(result, "water_nudges");
  expect(disablePushNotifications).not.toHaveBeenCalled();
  await toggle(result, "meal_reminders");
  expect(disablePushNotifications).toHaveBeenCalledTimes(1);
  await arrive({ water_nudges: false, meal_reminders: false });
  expect(syncPushSubscriptionIfGranted).not.toHaveBeenCalled();
  await toggle(result, "water_nudges");
  expect(syncPushSubscriptionIfGranted).toHaveBeenCalledTimes(1);
});
