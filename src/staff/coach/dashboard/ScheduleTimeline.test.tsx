import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Dimensions, ScrollView } from "react-native";
import { writeDeviceItem } from "@/platform/storage/device-storage";
import { InApp } from "../../../../test/InApp";
import { ScheduleTimeline } from "./ScheduleTimeline";

const block = {
  id: "1",
  clientId: "c",
  clientName: "Anna",
  sessionType: "online",
  status: "scheduled",
  startMinutes: 600,
  endMinutes: 690,
  durationMinutes: 90,
  offsetPercent: 0,
  widthPercent: 20,
};

test("an appointment's length has a decimal point in every language", () => {
  writeDeviceItem("korvane.locale", "de");
  const layout = { blocks: [block], hours: [10, 11, 12], firstHour: 10, lastHour: 12 };
  render(<ScheduleTimeline layout={layout} isToday={false} onPress={jest.fn()} />, { wrapper: InApp });
  expect(screen.getByText("1.5 Std.")).toBeTruthy();
});

const usual = Dimensions.get("window");
const setLetters = (fontScale: number) => act(() => Dimensions.set({ window: { ...usual, fontScale } }));

/** Half the width of "10 Uhr". */
const HALF_A_NAME = 17.3;

test.each([1, 1.15, 1.2999999523, 1.5])(
  "at the font scale %d the view doesn't begin in the middle of an hour's label",
  (letters) => {
    setLetters(letters);
    const scrollTo = jest.spyOn(ScrollView.prototype as ScrollView, "scrollTo").mockClear();
    const hours = [8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18];
    const layout = { blocks: [{ ...block, offsetPercent: 20 }], hours, firstHour: 8, lastHour: 18 };
    render(<ScheduleTimeline layout={layout} isToday={false} onPress={jest.fn()} />, { wrapper: InApp });
    fireEvent(screen.UNSAFE_getByType(ScrollView), "layout", { nativeEvent: { layout: { width: 240 } } });
    const [{ x }] = scrollTo.mock.lastCall as [{ x: number }];
    expect(104 - x).toBeGreaterThanOrEqual(HALF_A_NAME * letters);
    expect(104 - x).toBeLessThan(44);
    setLetters(1);
  },
);
