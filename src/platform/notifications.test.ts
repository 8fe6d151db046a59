import { DEFAULT_ACTION_IDENTIFIER } from "expo-notifications";
import { happen } from "../../test/fake-notifications";
import { onNotificationTap } from "./notifications";

const response = (actionIdentifier: string, trigger: object | null, more = {}) => ({
  actionIdentifier,
  notification: { request: { content: { data: null }, trigger } },
  ...more,
});

it("reads taps of pushed and of local notifications alike", () => {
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
