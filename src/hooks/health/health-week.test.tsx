import { act, renderHook, waitFor } from "@testing-library/react-native";
import { putRecord, setLocalDataOwner } from "@/data/device/records";
import { authClient } from "@/data/server/auth-client";
import { queryKeys } from "@/data/server/query-keys";
import { shiftedDate, toIsoDate } from "@/domain/dates";
import type { CurrentUser } from "@/domain/records";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { changeCachedDay, withUpdate } from "@/sync/changes/day-changes";
import { showMeal } from "@/sync/changes/meal-changes";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useProgressScreenData } from "../day/progress-data";
import { useHealthWeek } from "./health-week";

const platform = runningPlatform();

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
});

const today = toIsoDate(new Date());

test("the cached week stays while the server is down, as the same object until something changes", async () => {
  const { wrapper } = withCache();
  const { result, rerender } = renderHook(({ day }: { day: string }) => useHealthWeek(day), {
    wrapper,
    initialProps: { day: today },
  });
  expect(result.current).toMatchObject({ isConnected: false, isFailed: false });
  await waitFor(() => expect(result.current.weightPoints.length).toBeGreaterThan(5));
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  const week = result.current;
  expect(week).toMatchObject({ isConnected: true, isFailed: false });
  expect(week.days.at(-1)?.values.steps).toBe(4210);

  await act(async () => {
    await platform.control.fault({ path: "/*", status: 503 });
    await result.current.refetch();
  });
  expect(result.current).toMatchObject({ isFailed: false, days: week.days });
  rerender({ day: today });
  const before = result.current;
  rerender({ day: today });
  expect(result.current).toBe(before);

  rerender({ day: toIsoDate(shiftedDate(new Date(), 1)) });
  await waitFor(() => expect(result.current).toMatchObject({ isComplete: true, isConnected: true }));
  expect(result.current.days.map(({ values }) => values.steps).slice(-2)).toEqual([4210, null]);
});

test("data logged offline count in the week, too", async () => {
  const { client, wrapper } = withCache();
  const { result } = renderHook(() => useHealthWeek(today), { wrapper });
  await waitFor(() => expect(result.current.isComplete).toBe(true));
  const waterLiters = 3.2;
  const yesterday = toIsoDate(shiftedDate(new Date(), -1));
  const dinner = {
    type: "MEAL_COMPLETED",
    payload: { mealName: "Raclette", calories: 780, date: yesterday },
  };
  const eatenBefore = result.current.days.at(-2)?.eaten?.calories ?? 0;
  act(() => {
    for (const date of [yesterday, today])
      changesOn(client).apply((cache) => changeCachedDay(cache, date, withUpdate({ date, waterLiters })));
    const entry = { id: "entry", ownerId: "user-mia", createdAt: new Date().toISOString() };
    changesOn(client).apply((cache) => showMeal(cache, dinner, entry));
  });
  const hydration = () => result.current.days.slice(-2).map(({ values }) => values.hydration);
  await waitFor(() => expect(hydration()).toEqual([waterLiters, waterLiters]));
  expect(result.current.days.at(-2)?.eaten?.calories).toBeCloseTo(eatenBefore + 780);
});

test("a week that fails to load reports the failure, and one `refetch` loads all of it", async () => {
  const { wrapper } = withCache();
  await platform.control.fault({ path: "/integrations/health/days", status: 503 });
  await platform.control.fault({ path: "/plans/active", status: 503 });
  const { result } = renderHook(() => useHealthWeek(today), { wrapper });
  await waitFor(() => expect(result.current).toMatchObject({ isFailed: true, isLoading: false }));
  await act(async () => {
    await platform.control.clearFaults();
    await result.current.refetch();
  });
  await waitFor(() => expect(result.current).toMatchObject({ isConnected: true, isComplete: true }));

  await platform.control.fault({ path: "/daily-logs/history", hold: true });
  act(() => void result.current.refetch());
  await waitFor(() => expect(result.current).toMatchObject({ isRefetching: true, isLoading: false }));
  await platform.control.clearFaults();
  await waitFor(() => expect(result.current.isRefetching).toBe(false));
});

test("progress comes from the phone only for the client's own data", async () => {
  const { client, wrapper } = withCache();
  const me: CurrentUser = { id: "user-mia", dataStorageMode: "local" };
  client.setQueryDefaults(queryKeys.me, { staleTime: Number.POSITIVE_INFINITY });
  client.setQueryData(queryKeys.me, me);
  await setLocalDataOwner("user-mia");
  await putRecord("measurement", "one", { id: "one", date: today, weight: 70 });
  const { result } = renderHook(
    () => ({
      own: useProgressScreenData("user-mia", { ownData: true }),
      viewed: useProgressScreenData("user-mia"),
      off: useProgressScreenData("user-mia", { enabled: false }),
    }),
    { wrapper },
  );
  expect(result.current.off).toMatchObject({
    showLoading: true,
    measurements: [],
    summary: { latestWeightDate: null },
  });
  await waitFor(() =>
    expect(result.current.own.summary).toMatchObject({ latestWeight: 70, latestWeightDate: today }),
  );
  await waitFor(() => expect(result.current.viewed.measurements.length).toBeGreaterThan(50));
});
