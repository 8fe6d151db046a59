import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { StepperInput, type StepperInputProps } from "./StepperInput";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

type Options = Partial<StepperInputProps> & { value: number };

let reported: number[] = [];

function Stepper(props: Options) {
  const [value, setValue] = useState(props.value);
  const change = (next: number) => {
    reported.push(next);
    setValue(next);
  };
  return (
    <StepperInput decreaseLabel="less" increaseLabel="more" {...props} value={value} onChange={change} />
  );
}

const show = (props: Options) => {
  reported = [];
  render(<Stepper {...props} />);
};
const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const hold = (label: string, ms: number) => {
  fireEvent(screen.getByLabelText(label), "pressIn");
  wait(ms);
};
const release = (label: string) => {
  fireEvent(screen.getByLabelText(label), "pressOut");
  fireEvent.press(screen.getByLabelText(label));
  wait(1000);
};

const MINUTES = { step: 5, fastStep: 10, fastestStep: 15, min: 5, max: 600, decimals: 0 };

test.each<[string, Options, string, number, number[]]>([
  ["a short press", { value: 0.1, step: 0.2 }, "more", 100, [0.3]],
  ["two steps in 120 ms", { value: 10 }, "more", 130, [10.1, 10.2]],
  ["faster from 600 ms", { value: 10 }, "more", 730, [10.1, 10.2, 10.3, 10.4, 10.5, 11, 11.5]],
  ["at a bound it goes on reporting", { value: 0 }, "less", 130, [0, 0]],
  ["each step is rounded", { value: 10, decimals: 0, step: 0.4 }, "more", 0, [10]],
  [
    "fastest from 1500 ms",
    { value: 30, ...MINUTES },
    "more",
    1690,
    [35, 40, 45, 50, 55, 65, 75, 85, 95, 105, 115, 125, 135, 150, 165],
  ],
])("%s", (_name, props, label, ms, expected) => {
  show(props);
  hold(label, ms);
  release(label);
  expect(reported).toEqual(expected);
});

test("a hold ends when the stepper is disabled, and doesn't go on when it is enabled again", () => {
  show({ value: 1, ...MINUTES });
  hold("more", 0);
  screen.rerender(<Stepper value={1} {...MINUTES} disabled />);
  wait(500);
  screen.rerender(<Stepper value={1} {...MINUTES} />);
  wait(500);
  expect(reported).toHaveLength(1);
});

test("a press without a touch, as screen readers make it, is one step", () => {
  show({ value: 10, ...MINUTES });
  fireEvent.press(screen.getByLabelText("more"));
  fireEvent.press(screen.getByLabelText("more"));
  expect(reported).toEqual([15, 20]);
});

test("a hold ends with its screen", () => {
  show({ value: 10 });
  hold("more", 0);
  screen.unmount();
  wait(500);
  expect(reported).toHaveLength(1);
});
