import { act, renderHook, waitFor } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { integrations } from "@/data/server/endpoints/integrations";
import { withCache } from "../../../test/with-cache";
import {
  readStoredPreferences,
  useDayMetricPreferences,
  useSaveDayMetricPreferences,
} from "./day-metric-preferences";

test("a choice that is saved stays, though the one before is still being read", async () => {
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
