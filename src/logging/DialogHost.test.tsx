import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { useState } from "react";
import { ScrollView } from "react-native";
import type { ShellDialogKey } from "@/frame/shell-state";
import { measurementRepository } from "@/hooks/day/measurements";
import { today } from "@/platform/today";
import { Button } from "@/ui/Button";
import { toast } from "@/ui/notices/toast";
import { movedBy } from "../../test/finger";
import { InApp } from "../../test/InApp";
import { withCache } from "../../test/with-cache";
import { DialogHost } from "./DialogHost";

jest.mock("@/platform/lifecycle/device-signals", () => ({ isDeviceOnline: () => false }));
jest.mock("@/platform/date-dialog", () => ({}));
const add = jest.spyOn(measurementRepository, "addMeasurement").mockResolvedValue({ offline: true });
const success = jest.spyOn(toast, "success").mockReturnValue("");

function Shell({ opened = null }: { opened?: ShellDialogKey | null }) {
  const [key, setKey] = useState<ShellDialogKey | null>(opened);
  return (
    <>
      <Button onPress={() => setKey("measure")}>Open</Button>
      <DialogHost
        dialogKey={key}
        logCountId={null}
        onStepCount={() => undefined}
        close={() => setKey(null)}
        openDialog={setKey}
      />
    </>
  );
}

test.each<ShellDialogKey>(["weight", "bodyFat"])("the ruler for %s scrolls and stops on a tick", (key) => {
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <Shell opened={key} />
      </InApp>
    </Cache>,
  );
  fireEvent(screen.getByRole("adjustable"), "layout", { nativeEvent: { layout: { width: 380 } } });
  const ruler = screen.getByTestId("ruler");
  expect(movedBy([[30, 0]], ruler)).toBe("scroller");

  // Android stops between two ticks after a slow drag: then the ruler itself has to scroll to the nearest one.
  const scrollTo = jest.spyOn(ScrollView.prototype as ScrollView, "scrollTo").mockClear();
  const rests = { nativeEvent: { contentOffset: { x: 905, y: 0 } } };
  for (const event of ["scrollBeginDrag", "scrollEndDrag"]) fireEvent(ruler, event, rests);
  expect(scrollTo).not.toHaveBeenCalled();
  fireEvent(ruler, "momentumScrollEnd", rests);
  expect(scrollTo.mock.calls).toEqual([[{ x: 909, animated: true }]]);
});

test("measurements are saved only once they can be read, and the next form starts empty", async () => {
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <Shell />
      </InApp>
    </Cache>,
  );
  const waist = () => screen.getByLabelText("Waist (cm)");
  fireEvent.press(screen.getByText("Open"));
  for (const unreadable of ["1..5", "-80", "0"]) {
    fireEvent.changeText(waist(), unreadable);
    fireEvent.press(screen.getByText("Save"));
  }
  expect(add).not.toHaveBeenCalled();
  fireEvent.changeText(waist(), "٨٦٫٥");
  fireEvent.press(screen.getByText("Save"));
  await waitFor(() =>
    expect(success).toHaveBeenCalledWith("Saved offline — will sync when you reconnect", {
      description: "Measurements",
    }),
  );
  expect(add.mock.calls).toEqual([[{ date: today(), waist: "86.5", chest: null, arms: null }]]);
  fireEvent.press(screen.getByText("Open"));
  await waitFor(() => expect(waist().props.value).toBe(""));
});
