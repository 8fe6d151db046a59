import { act, fireEvent, render, screen } from "@testing-library/react-native";
import type { PanGesture } from "react-native-gesture-handler";
import { fireGestureHandler, getByGestureTestId } from "react-native-gesture-handler/jest-utils";
import { I18nProvider } from "@/i18n/provider";
import { StepFlow, type StepFlowProps, type StepFlowStep } from "./StepFlow";
import { ThemeProvider } from "./theme/ThemeProvider";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));

const onIndexChange = jest.fn();
const steps = (...fields: Partial<StepFlowStep>[]): StepFlowStep[] =>
  ["Muscles", "Place", "Review"].map((label, index) => ({
    key: label,
    label,
    content: null,
    ...fields[index],
  }));

function show(props: Partial<StepFlowProps>) {
  onIndexChange.mockClear();
  render(
    <I18nProvider>
      <ThemeProvider>
        <StepFlow steps={steps()} index={0} onIndexChange={onIndexChange} {...props} />
      </ThemeProvider>
    </I18nProvider>,
  );
}
const press = (name: string) => act(async () => void fireEvent.press(screen.getByRole("button", { name })));
const swipe = (translationX: number) =>
  act(async () => fireGestureHandler<PanGesture>(getByGestureTestId("step flow"), [{ translationX }]));

test.each<[string, Partial<StepFlowProps>, number, number[]]>([
  ["too short", { index: 1 }, -47, []],
  ["forward", { index: 1 }, -48, [2]],
  ["back", { index: 1 }, 48, [0]],
  ["back from the first step", { index: -3 }, 48, []],
  ["back from beyond the last step", { index: 9 }, 48, [1]],
  ["forward from a step that isn't done", { steps: steps({ canAdvance: false }) }, -60, []],
  ["while its owner is busy", { index: 1, busy: true }, 60, []],
])("a swipe: %s", async (_, props, translationX, expected) => {
  show(props);
  await swipe(translationX);
  expect(onIndexChange.mock.calls.flat()).toEqual(expected);
});

test("a step's action runs once, and holds the user there when it fails", async () => {
  const onNext = jest.fn().mockRejectedValueOnce(new Error("down")).mockResolvedValue(null);
  show({ steps: steps({ onNext }) });
  await press("Next");
  expect(onIndexChange).not.toHaveBeenCalled();
  await press("Next");
  expect(onIndexChange.mock.calls).toEqual([[1]]);
});

test("the last step ends with a press, never with a swipe", async () => {
  const onNext = jest.fn().mockResolvedValue(null);
  show({ index: 2, steps: steps({}, {}, { onNext, nextLabel: "Finish" }) });
  await swipe(-90);
  expect(onNext).not.toHaveBeenCalled();
  await press("Finish");
  expect(onNext).toHaveBeenCalledTimes(1);
  expect(onIndexChange).not.toHaveBeenCalled();
  screen.unmount();
  show({ index: 2 });
  expect(screen.queryByText("Next")).toBeNull();
});
