import { DEFAULT_ACTION_IDENTIFIER } from "expo-notifications";
import { happen, pushService } from "../../test/fake-notifications";
import { devicePushToken, onNotificationTap } from "./notifications";

const response = (actionIdentifier: string, trigger: object | null, more = {}) => ({
  actionIdentifier,
  notification: { request: { content: { data: null }, trigger } },
  ...more,
});

it("reports taps on pushed and on local notifications", () => {
  const heard = jest.fn();
  const unsubscribe = onNotificationTap(heard);
  happen("response", response(DEFAULT_ACTION_IDENTIFIER, null));
  happen(
    "response",
    response("reply", { type: "push", remoteMessage: { data: { url: "/x" } } }, { userText: "Hi" }),
  );
  unsubscribe();
  happen("response", response(DEFAULT_ACTION_IDENTIFIER, null));
  expect(heard.mock.calls).toEqual([
    [{ data: {}, pushed: {}, actionId: null, typed: "" }],
    [{ data: {}, pushed: { url: "/x" }, actionId: "reply", typed: "Hi" }],
  ]);
});

it("returns the device's token once the push service is reachable, even after a failure", async () => {
  pushService.isReached = false;
  await expect(devicePushToken()).rejects.toThrow("SERVICE_NOT_AVAILABLE");
  pushService.isReached = true;
  expect(await devicePushToken()).toBe("device-token");
});
