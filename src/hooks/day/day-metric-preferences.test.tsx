import { act, renderHook, waitFor } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import { queryKeys } from "@/data/server/query-keys";
import { normalizeDayMetricPreferences } from "@/domain/day/day-metrics";
import { withCache } from "../../../test/with-cache";
import {
  loadPreferences,
  readStoredPreferences,
  useDayMetricPreferences,
  useSaveDayMetricPreferences,
  writeStoredPreferences,
} from "./day-metric-preferences";

test("a saved choice isn't overwritten by a fetch that began before", async () => {
  writeLocalDataOwner("ann");
  let answer = (_: object) => {};
  jest
    .spyOn(integrations, "dayMetricPreferences")
    .mockReturnValue(new Promise((done) => (answer = done)) as never);
  jest.spyOn(integrations, "saveDayMetricPreferences").mockImplementation(async (sent) => sent as never);
  const { wrapper } = withCache();
  const { result } = renderHook(
    () => ({ chosen: useDayMetricPreferences(), save: useSaveDayMetricPreferences() }),
    { wrapper },
  );
  await act(async () => void (await result.current.save.mutateAsync({ visible: ["sleep"] })));
  await act(async () => answer({ data: { visible: ["steps"] } }));
  await waitFor(() => expect(result.current.chosen.fetchStatus).toBe("idle"));
  expect(result.current.chosen.data?.visible).toEqual(["sleep"]);
  expect(readStoredPreferences()).toMatchObject({ visible: ["sleep"] });
});

test("a response after a sign-out changes nothing for the next account", async () => {
  writeLocalDataOwner("ben");
  writeStoredPreferences(normalizeDayMetricPreferences({ visible: ["steps"] }));
  writeLocalDataOwner("ann");
  let answer = (_: object) => {};
  const save = jest
    .spyOn(integrations, "saveDayMetricPreferences")
    .mockReturnValue(new Promise((done) => (answer = done)) as never);
  const { client, wrapper } = withCache();
  const { result } = renderHook(() => useSaveDayMetricPreferences(), { wrapper });
  const saving = act(() => result.current.mutateAsync({ visible: ["sleep"] }));
  await waitFor(() => expect(save).toHaveBeenCalled());
  writeLocalDataOwner("ben");
  client.clear();
  answer({ visible: ["sleep"] });
  await saving;
  expect(readStoredPreferences()).toMatchObject({ visible: ["steps"] });
  expect(client.getQueryData(queryKeys.dayMetricPreferences())).toBeUndefined();
});

test.each([
  ["refused", Object.assign(new Error("No"), { status: 500 })],
  ["lost", new TypeError("Network request failed")],
])("what the coach may see isn't updated optimistically: %s", async (_name, failure) => {
  writeLocalDataOwner("ann");
  writeStoredPreferences(normalizeDayMetricPreferences({ visible: ["sleep"], sharedWithCoach: ["weight"] }));
  jest.spyOn(integrations, "dayMetricPreferences").mockRejectedValue(new TypeError("Network request failed"));
  const save = jest.spyOn(integrations, "saveDayMetricPreferences").mockRejectedValue(failure);
  const { wrapper } = withCache();
  const { result } = renderHook(
    () => ({ chosen: useDayMetricPreferences(), save: useSaveDayMetricPreferences() }),
    { wrapper },
  );
  const next = { visible: ["steps"], sharedWithCoach: [] } as const;
  await act(async () => void (await result.current.save.mutateAsync(next as never).catch(() => undefined)));
  await waitFor(() => expect(result.current.chosen.fetchStatus).toBe("idle"));
  const now = { visible: ["steps"], sharedWithCoach: ["weight"] };
  expect([result.current.chosen.data, readStoredPreferences()]).toMatchObject([now, now]);

  save.mockImplementation(async (sent) => sent as never);
  await act(async () => void (await result.current.save.mutateAsync(next as never)));
  expect(readStoredPreferences()).toMatchObject(next);
});

test("a choice made in device-only mode is sent once the data are on the server, and retried after a failure", async () => {
  writeLocalDataOwner("cleo");
  rememberStorageMode("local");
  const { wrapper } = withCache();
  const { result } = renderHook(() => useSaveDayMetricPreferences(), { wrapper });
  await act(async () => void (await result.current.mutateAsync({ visible: ["cycle"] })));
  rememberStorageMode("server");

  const server = { visible: ["steps"], sharedWithCoach: ["weight"] };
  jest.spyOn(integrations, "dayMetricPreferences").mockResolvedValue({ data: server } as never);
  const save = jest
    .spyOn(integrations, "saveDayMetricPreferences")
    .mockRejectedValueOnce(new TypeError("Network request failed"))
    .mockImplementation(async (sent) => sent as never);
  save.mockClear();
  expect(await loadPreferences()).toMatchObject({ visible: ["cycle"] });
  // The phone had no value for `sharedWithCoach`, so the server's stays.
  const now = { visible: ["cycle"], sharedWithCoach: ["weight"] };
  expect(await loadPreferences()).toMatchObject(now);
  expect(save).toHaveBeenLastCalledWith(expect.objectContaining(now));
  expect(await loadPreferences()).toMatchObject(server);
  expect(save).toHaveBeenCalledTimes(2);
});
