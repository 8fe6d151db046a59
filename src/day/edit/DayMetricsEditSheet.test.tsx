import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { integrations } from "@/data/server/endpoints/integrations";
import { type DayMetricPreferences, normalizeDayMetricPreferences } from "@/domain/day/day-metrics";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { DayMetricsEditSheet } from "./DayMetricsEditSheet";

const preferences = normalizeDayMetricPreferences({ visible: ["weight"], sharedWithCoach: ["weight"] });
const shared = "Weight is shared with your coach";
const onClose = jest.fn();
const sheet = (open: boolean) => (
  <DayMetricsEditSheet
    open={open}
    onClose={onClose}
    preferences={preferences}
    isReading={false}
    onReadAgain={jest.fn()}
    hasCoach
  />
);

/** Opens the sheet and stops sharing the weight. */
function hideWeight() {
  onClose.mockClear();
  const { wrapper: Cache } = withCache();
  const view = render(sheet(true), {
    wrapper: ({ children }) => (
      <Cache>
        <InApp>{children}</InApp>
      </Cache>
    ),
  });
  fireEvent.press(screen.getByLabelText(shared));
  expect(screen.queryByLabelText(shared)).toBeNull();
  return view;
}

test("a discarded change leaves the metric shared with the coach", async () => {
  const view = hideWeight();
  fireEvent.press(screen.getByTestId("sheet backdrop"));
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.press(await screen.findByRole("button", { name: "Discard" }));
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  view.rerender(sheet(false));
  view.rerender(sheet(true));
  await screen.findByLabelText(shared);
});

test("the sheet can't be closed while saving: reopened, it would share again what was just hidden", async () => {
  let answer = (_: DayMetricPreferences) => {};
  const save = jest
    .spyOn(integrations, "saveDayMetricPreferences")
    .mockReturnValue(new Promise((resolve) => (answer = resolve)));
  hideWeight();
  fireEvent.press(screen.getByRole("button", { name: "Save" }));
  await waitFor(() => expect(save).toHaveBeenCalledTimes(1));
  fireEvent.press(screen.getByTestId("sheet backdrop"));
  fireEvent.press(screen.getByLabelText("Close"));
  expect(screen.queryByRole("button", { name: "Discard" })).toBeNull();
  expect(onClose).not.toHaveBeenCalled();
  await act(async () => answer({ ...preferences, sharedWithCoach: [] }));
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
});

test("a failed save keeps the choice, so that a retry stops sharing the metric", async () => {
  const save = jest
    .spyOn(integrations, "saveDayMetricPreferences")
    .mockRejectedValueOnce(new TypeError("Network request failed"))
    .mockImplementation(async (sent) => sent as DayMetricPreferences);
  hideWeight();
  fireEvent.press(screen.getByRole("button", { name: "Save" }));
  await waitFor(() => expect(save).toHaveBeenCalledTimes(1));
  fireEvent.press(await screen.findByRole("button", { name: "Save" }));
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  expect(save.mock.lastCall?.[0]).toMatchObject({ sharedWithCoach: [] });
});
