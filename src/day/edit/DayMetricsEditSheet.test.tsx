import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { normalizeDayMetricPreferences } from "@/domain/day/day-metrics";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { DayMetricsEditSheet } from "./DayMetricsEditSheet";

test("what the coach may see is as it was, when the change wasn't saved", async () => {
  const preferences = normalizeDayMetricPreferences({ visible: ["weight"], sharedWithCoach: ["weight"] });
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
  const { wrapper: Cache } = withCache();
  const view = render(sheet(true), {
    wrapper: ({ children }) => (
      <Cache>
        <InApp>{children}</InApp>
      </Cache>
    ),
  });
  const shared = "Weight is shared with your coach";
  fireEvent.press(screen.getByLabelText(shared));
  expect(screen.queryByLabelText(shared)).toBeNull();

  fireEvent.press(screen.getByTestId("sheet backdrop"));
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.press(await screen.findByRole("button", { name: "Discard" }));
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  view.rerender(sheet(false));
  view.rerender(sheet(true));
  await screen.findByLabelText(shared);
});
