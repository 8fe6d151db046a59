import { act, renderHook, waitFor } from "@testing-library/react-native";
import { setLocalDataOwner } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { authClient } from "@/data/server/auth-client";
import { dailyLogs } from "@/data/server/endpoints/daily-logs";
import { integrations } from "@/data/server/endpoints/integrations";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { queryKeys } from "@/data/server/query-keys";
import { daysEndingOn, toIsoDate } from "@/domain/dates";
import { saveAppleHealthDays } from "@/sync/on-device/health";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { createVisitor } from "../../dev-platform/visitor";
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

test("the next period is expected on the same day by client and coach, wherever the history begins", async () => {
  await authClient.signIn.username({ username: "ida", password });
  await nutrition.upsertProfile({ gender: "female" });
  await integrations.saveDayMetricPreferences({ order: [], visible: [], sharedWithCoach: ["cycle"] });
  const today = toIsoDate(new Date());
  // The last 90 days begin on the third day of a period. The cycle before it was longer.
  const begun = [130, 91, 63, 35, 7];
  for (const [age, date] of daysEndingOn(today, 131).reverse().entries()) {
    const period = begun.some((start) => age <= start && age > start - 5);
    await dailyLogs.upsert({ date, cycle: { period } });
  }
  const expected = { cycleDay: 8, daysUntilNextPeriod: 21 };
  const { result } = renderHook(() => useDay(today), withCache());
  await waitFor(() => expect(result.current.values.cycleStatus).toMatchObject(expected));

  const coach = createVisitor(platform);
  await coach.signIn("daniel");
  const { body } = await coach.get(`/coach/clients/user-ida/day-metrics?date=${today}`);
  expect(body.data.values.cycleStatus).toMatchObject(expected);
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
