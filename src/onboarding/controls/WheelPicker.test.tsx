import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { ScrollView } from "react-native";
import { numberRange } from "@/domain/onboarding/number-range";
import { playSound } from "@/platform/sounds";
import { WheelPicker } from "./WheelPicker";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));

const WEIGHTS = numberRange(35, 200, 0.5);
const reported: number[] = [];

function Weight({ start }: { start: number }) {
  const [value, setValue] = useState(start);
  const change = (next: number) => {
    reported.push(next);
    setValue(next);
  };
  return <WheelPicker values={WEIGHTS} value={value} onChange={change} unit="kg" ariaLabel="Weight" />;
}

const show = (start: number) => {
  reported.length = 0;
  jest.mocked(playSound).mockClear();
  render(<Weight start={start} />);
};
const list = () => screen.UNSAFE_getByType(ScrollView);
const at = (y: number, velocity = 0) => ({
  nativeEvent: { contentOffset: { x: 0, y }, velocity: { x: 0, y: velocity } },
});
const ticks = () => jest.mocked(playSound).mock.calls.length;
const offsetOf = (weight: number) => WEIGHTS.indexOf(weight) * 48;

test("the numbers of a range keep to their steps", () => {
  expect([WEIGHTS.length, WEIGHTS[1], WEIGHTS.at(-1)]).toEqual([331, 35.5, 200]);
  expect(numberRange(0, 1, 0.3)).toEqual([0, 0.3, 0.6, 0.9]);
  expect(numberRange(14, 90)).toHaveLength(77);
  expect(numberRange(5, 4)).toEqual([]);
});

test("a turn ticks at every row and is reported once, when the wheel rests", () => {
  show(75);
  fireEvent(list(), "scrollBeginDrag", at(offsetOf(75)));
  for (const weight of [75.5, 76, 76.5]) fireEvent.scroll(list(), at(offsetOf(weight) + 5));
  expect([ticks(), reported]).toEqual([3, []]);
  fireEvent(list(), "scrollEndDrag", at(offsetOf(76.5), 2));
  expect(reported).toEqual([]);
  fireEvent.scroll(list(), at(offsetOf(80)));
  fireEvent(list(), "momentumScrollEnd", at(offsetOf(80)));
  expect(reported).toEqual([80]);
  expect(screen.getByLabelText("Weight")).toHaveAccessibilityValue({ text: "80 kg" });
});

test("unmounting a moving wheel reports the number in its band", () => {
  show(75);
  fireEvent(list(), "scrollBeginDrag", at(offsetOf(75)));
  for (const weight of [76, 80]) fireEvent.scroll(list(), at(offsetOf(weight) - 5));
  expect(reported).toEqual([]);
  screen.unmount();
  expect(reported).toEqual([80]);
});

test.each([
  ["a little off its row", 75, 15, [75]],
  ["halfway to the next", 75, 24, [75.5]],
  ["before the first", 35, -300, [35]],
  ["past the last", 200, 900, [200]],
])("let go slowly %s, the wheel takes the nearest", (_where, weight, beyond, expected) => {
  show(90);
  fireEvent(list(), "scrollBeginDrag", at(offsetOf(90)));
  fireEvent(list(), "scrollEndDrag", at(offsetOf(weight) + beyond, 0.01));
  expect(reported).toEqual(expected);
});

test("turning the wheel there and back ticks, but reports nothing", () => {
  show(75);
  fireEvent(list(), "scrollBeginDrag", at(offsetOf(75)));
  for (const weight of [75.5, 75]) fireEvent.scroll(list(), at(offsetOf(weight)));
  fireEvent(list(), "scrollEndDrag", at(offsetOf(75)));
  expect([ticks(), reported]).toEqual([2, []]);
});

test("scrolling by the app reports nothing, and a value outside the range stays", () => {
  show(75.3);
  fireEvent.scroll(list(), at(0));
  fireEvent(list(), "momentumScrollEnd", at(0));
  expect([ticks(), reported]).toEqual([0, []]);
  expect(screen.getByLabelText("Weight")).toHaveAccessibilityValue({ text: "75.3 kg" });
});

test("a value between two rows gets a row of its own, which can be selected again", () => {
  show(75.3);
  for (const text of ["75.5", "75.3"])
    fireEvent.press(screen.getByText(text, { includeHiddenElements: true }));
  expect(reported).toEqual([75.5, 75.3]);
});

test("rows can be tapped, and a screen reader finds one wheel, which it turns row by row", () => {
  show(75);
  expect(screen.queryByText("76")).toBeNull();
  fireEvent.press(screen.getByText("76", { includeHiddenElements: true }));
  fireEvent.press(screen.getByText("76", { includeHiddenElements: true }));
  expect([ticks(), reported]).toEqual([1, [76, 76]]);
  const wheel = screen.getByLabelText("Weight");
  act(() => void fireEvent(wheel, "accessibilityAction", { nativeEvent: { actionName: "decrement" } }));
  expect(reported.at(-1)).toBe(75.5);
});
