import { act, renderHook, waitFor } from "@testing-library/react-native";
import { setLocalDataOwner } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { authClient } from "@/data/server/auth-client";
import { queryKeys } from "@/data/server/query-keys";
import { toIsoDate } from "@/domain/dates";
import { saveAppleHealthDays } from "@/sync/on-device/health";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { runningPlatform } from "../../test/running-platform";
import { withCache } from "../../test/with-cache";
import { useDay } from "./use-day";

const platform = runningPlatform();

test("a refetch of the week doesn't re-render the tab", async () => {
  await authClient.signIn.username({ username: "mia", password });
  const { client, wrapper } = withCache();
  const underWay: number[] = [];
  const day = () => {
    underWay.push(client.isFetching());
    return useDay(toIsoDate(new Date()));
  };
  const { result } = renderHook(day, { wrapper });
  await waitFor(() => expect([result.current.isUnknown, client.isFetching()]).toEqual([false, 0]));

  underWay.length = 0;
  await platform.control.fault({ path: "/daily-logs/history", delay: 300 });
  const week = queryKeys.dailyHistory({ days: 8, userId: "user-mia" });
  act(() => void client.refetchQueries({ queryKey: week }));
  expect(client.isFetching()).toBe(1);
  await waitFor(() => expect(client.isFetching()).toBe(0));
  expect(underWay).not.toContain(1);
});

test("the profile's weight isn't shown while the measurements are loading", async () => {
  await authClient.signIn.username({ username: "jonas", password });
  const late = await platform.control.fault({ path: "/clients/*/progress", delay: 500 });
  const shown: (number | null)[] = [];
  renderHook(() => void shown.push(useDay(toIsoDate(new Date())).values.weight), withCache());
  await waitFor(() => expect(shown.at(-1)).toBe(82.4));
  expect(new Set(shown)).toEqual(new Set([null, 82.4]));
  await platform.control.clearFaults(late);
});

test("steps stored on the phone are shown before the server has sent their goal", async () => {
  await authClient.signIn.username({ username: "mia", password });
  await setLocalDataOwner("user-mia");
  rememberStorageMode("local");
  const date = toIsoDate(new Date());
  await saveAppleHealthDays([{ date, steps: 6400 }]);
  await platform.control.fault({ path: "/*", delay: 1500 });

  const shown: ReturnType<typeof useDay>["values"][] = [];
  renderHook(() => void shown.push(useDay(date).values), withCache());
  await waitFor(() => expect(shown.at(-1)).toMatchObject({ steps: 6400, stepsGoal: expect.any(Number) }));
  expect(shown.find(({ steps }) => steps !== null)).toMatchObject({ steps: 6400, stepsGoal: null });
});
