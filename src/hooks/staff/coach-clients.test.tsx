import { act, renderHook } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { queryKeys } from "@/data/server/query-keys";
import { RequestError } from "@/data/server/request-error";
import { withCache } from "../../../test/with-cache";
import {
  useRemoveCoachClient,
  useSetClientPermissions,
  useSetClientStepsGoal,
  useUpdateCoachClient,
  useUpdateCoachClientAssignment,
} from "./coach-clients";
import { useUpdateCoachMatch } from "./coach-dashboard";

afterEach(() => jest.restoreAllMocks());

test("a 404 on a retry counts as removed, and refreshes the roster", async () => {
  jest.spyOn(api, "del").mockRejectedValue(new RequestError("Not found", { status: 404 }));
  const { client, wrapper } = withCache();
  client.setQueryData(queryKeys.coachClientsOverview, [{ id: "mia" }]);
  const { result } = renderHook(() => useRemoveCoachClient(), { wrapper });
  await act(async () => void (await result.current.mutateAsync({ coachId: "sara", clientId: "mia" })));
  expect(client.getQueryState(queryKeys.coachClientsOverview)?.isInvalidated).toBe(true);
});

test("an owner who accepts or removes a client as a coach also refreshes the company's clients", async () => {
  jest.spyOn(api, "patch").mockResolvedValue({});
  jest.spyOn(api, "del").mockResolvedValue({});
  const { client, wrapper } = withCache();
  const writes = () => ({ answer: useUpdateCoachMatch(), part: useRemoveCoachClient() });
  const { result } = renderHook(writes, { wrapper });
  const { answer, part } = result.current;
  const keys = [queryKeys.companyClients("gym"), queryKeys.companyStats, queryKeys.companyBilling];
  for (const write of [
    () => answer.mutateAsync({ id: "request", status: "ACCEPTED" }),
    () => part.mutateAsync({ coachId: "sara", clientId: "noah" }),
  ]) {
    for (const key of keys) client.setQueryData(key, {});
    await act(async () => void (await write()));
    expect(keys.map((key) => client.getQueryState(key)?.isInvalidated)).toEqual([true, true, true]);
  }
});

test.each([
  ["paused", true],
  ["pending", false],
  ["inactive", false],
])("the cached data of a client who is now %s are kept: %s", async (status, isKept) => {
  jest.spyOn(api, "put").mockResolvedValue({});
  const { client, wrapper } = withCache();
  client.setQueryData(queryKeys.clientProgress("mia"), {});
  const { result } = renderHook(() => useUpdateCoachClientAssignment(), { wrapper });
  await act(async () => void (await result.current.mutateAsync({ clientId: "mia", status })));
  expect(client.getQueryData(queryKeys.clientProgress("mia")) !== undefined).toBe(isKept);
});

test("a changed permission is merged with the server's current ones; only a refused one is rolled back", async () => {
  const { client, wrapper } = withCache();
  const key = queryKeys.clientPermissions("mia");
  const read = { canSwapExercise: true, canUseAiFoodLog: true, canLogWorkout: true, since: "2026" };
  client.setQueryData(key, read);
  jest.spyOn(api, "get").mockResolvedValue({ data: { ...read, canSwapExercise: false } });
  const put = jest.spyOn(api, "put").mockResolvedValue({});
  const { result } = renderHook(() => useSetClientPermissions(), { wrapper });
  const forbid = { clientId: "mia", canUseAiFoodLog: false };
  await act(async () => void (await result.current.mutateAsync(forbid)));
  expect(put.mock.calls[0]?.[1]).toEqual({
    canSwapExercise: false,
    canLogExtraFood: false,
    canUseAiFoodLog: false,
    canEditFoodPlan: false,
    canLogWorkout: true,
    since: "2026",
  });

  put.mockRejectedValue(new RequestError("No", { status: 500 }));
  const refused = { clientId: "mia", canLogWorkout: false };
  await act(async () => void (await result.current.mutateAsync(refused).catch(() => undefined)));
  expect(client.getQueryData(key)).toMatchObject({ canUseAiFoodLog: false, canLogWorkout: true });
});

test("a coach's change invalidates its queries after a lost response, too", async () => {
  jest.spyOn(api, "put").mockRejectedValue(new TypeError("Network request failed"));
  const { client, wrapper } = withCache();
  const [goal, roster] = [queryKeys.clientStepsGoal("mia"), queryKeys.coachClientsOverview];
  client.setQueryData(goal, { targetSteps: null });
  client.setQueryData(roster, [{ id: "mia", name: "Mia" }]);
  const writes = () => ({ steps: useSetClientStepsGoal(), details: useUpdateCoachClient() });
  const { result } = renderHook(writes, { wrapper });
  const { steps, details } = result.current;
  await act(async () => {
    await steps.mutateAsync({ clientId: "mia", targetSteps: 7000 }).catch(() => undefined);
    await details.mutateAsync({ id: "mia", name: "Mia Lang" }).catch(() => undefined);
  });
  expect([goal, roster].map((key) => client.getQueryState(key)?.isInvalidated)).toEqual([true, true]);
});
