import { renderHook, waitFor } from "@testing-library/react-native";
import { PROGRAM_MIRROR_STALE_EVENT } from "@/data/device/programs/mirror";
import { platform } from "@/data/server/endpoints/platform";
import { queryKeys } from "@/data/server/query-keys";
import { useCurrentUser } from "@/hooks/me";
import { onAppEvent } from "@/platform/events";
import { withCache } from "../../../test/with-cache";
import { useNewsRefresh } from "./news-refresh";

let mockPath = "/day";
jest.mock("expo-router", () => ({ usePathname: () => mockPath }));

test("a new notification invalidates what it is about, even right after a change of pages", async () => {
  const { client, wrapper } = withCache();
  const { sessionsAll, plansAll } = queryKeys;
  const isStale = (key: readonly unknown[]) => client.getQueryState(key)?.isInvalidated;
  for (const key of [sessionsAll, plansAll]) client.setQueryData(key, []);
  const inbox = [{ id: "old", type: "plan_updated" }];
  const asked = jest.spyOn(platform, "notifications").mockImplementation(async () => [...inbox]);
  const { rerender } = renderHook(() => useNewsRefresh(true), { wrapper });
  await waitFor(() => expect(client.getQueryData(queryKeys.notifications)).toEqual(inbox));
  expect(isStale(plansAll)).toBe(false);

  inbox.unshift({ id: "new", type: "appointment_rescheduled" });
  // The server lists only so many: after a deletion, an older one comes back into the list.
  inbox.push({ id: "older", type: "plan_updated" });
  mockPath = "/train";
  rerender({});
  await waitFor(() => expect(isStale(sessionsAll)).toBe(true));
  expect(isStale(plansAll)).toBe(false);
  expect(asked).toHaveBeenCalledTimes(2);
});

test.each([
  ["client_profile_updated", ["users"]],
  ["company_coach_joined", ["company"]],
  ["company_membership", ["company", "plans", "users"]],
  ["company_plan_change", ["company", "plans", "users"]],
  ["only_a_newer_server_knows_it", ["company", "plans", "users"]],
])("a notification of the kind %s invalidates all that it may be about", async (type, expected) => {
  const { client, wrapper } = withCache();
  const keys = ["company", "plans", "users"];
  for (const key of keys) client.setQueryData([key], []);
  client.setQueryData(queryKeys.notifications, []);
  jest.spyOn(platform, "notifications").mockResolvedValue([{ id: "new", type }]);
  renderHook(() => useNewsRefresh(true), { wrapper });
  const stale = () => keys.filter((key) => client.getQueryState([key])?.isInvalidated);
  await waitFor(() => expect(stale()).toEqual(expected));
});

test("the phone's mirror of the programs becomes stale when the coach changes or leaves", async () => {
  const { client, wrapper } = withCache();
  const isStale = jest.fn();
  const end = onAppEvent(PROGRAM_MIRROR_STALE_EVENT, isStale);
  const hear = (coach: object | null) => client.setQueryData(queryKeys.me, { id: "jonas", coach });
  hear({ id: "sara" });
  const { result } = renderHook(
    () => {
      useNewsRefresh(false);
      return useCurrentUser()?.coach;
    },
    { wrapper },
  );
  for (const [coach, times] of [
    [{ id: "sara", name: "Sara" }, 0],
    [{ id: "nora" }, 1],
    [null, 2],
  ] as const) {
    hear(coach);
    await waitFor(() => expect(result.current).toEqual(coach));
    expect(isStale).toHaveBeenCalledTimes(times);
  }
  end();
});
