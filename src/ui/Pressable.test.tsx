import { fireEvent, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { playHaptic } from "@/platform/haptics";
import { Button } from "./Button";
import { Pressable, type PressableProps } from "./Pressable";

jest.mock("@/platform/haptics", () => ({ playHaptic: jest.fn() }));
jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));

const shown = (props: PressableProps) => {
  render(
    <Pressable testID="it" {...props}>
      <Text>Go</Text>
    </Pressable>,
  );
  return screen.getByTestId("it");
};

test.each<[PressableProps, string]>([
  [{}, "active:scale-98"],
  [{ pressScale: "button" }, "active:scale-96"],
  [{ pressScale: "none" }, ""],
  [{ pressScale: "none", feedback: "native" }, "active:scale-96"],
  [{ pressScale: "none", feedback: "scale" }, "active:scale-98"],
  [{ feedback: "none", disabled: true }, "opacity-50"],
  [{ feedback: "none", disabled: true, className: "opacity-85" }, "opacity-85"],
])("%j looks %s", (props, classes) => {
  expect(shown(props).props.className).toBe(classes);
});

test("a plain touch area reaches up and down only: at its sides a control has neighbours", () => {
  expect(shown({ hitSlop: 6 }).props.hitSlop).toEqual({ top: 6, bottom: 6 });
  screen.unmount();
  expect(shown({ hitSlop: { left: 4 } }).props.hitSlop).toEqual({ left: 4 });
});

test("a native press is felt at touch-down and, if asked for, at the press", () => {
  const calls: string[] = [];
  jest.mocked(playHaptic).mockImplementation((kind) => void calls.push(kind));
  const it = shown({
    feedback: "native",
    haptic: true,
    onPressIn: () => calls.push("in"),
    onPress: () => calls.push("press"),
  });
  fireEvent(it, "pressIn");
  fireEvent.press(it);
  expect(calls).toEqual(["light", "in", "light", "press"]);
});

test("an empty role means none", () => {
  expect(shown({ accessibilityRole: undefined }).props.accessibilityRole).toBeUndefined();
  screen.unmount();
  expect(shown({}).props.accessibilityRole).toBe("button");
});

test("what a screen reader passes over is no button, and no stop for the keyboard", () => {
  const { accessibilityRole, focusable } = shown({ accessible: false }).props;
  expect([accessibilityRole, focusable]).toEqual([undefined, false]);
});

test("a row that changes its look keeps its children's state", () => {
  const row = (className: string) => (
    <Pressable feedback="native" className={className}>
      <Text testID="child">Go</Text>
    </Pressable>
  );
  render(row("bg-surface"));
  const child = screen.UNSAFE_getByProps({ testID: "child" });
  screen.rerender(row("bg-brand"));
  expect(screen.UNSAFE_getByProps({ testID: "child" })).toBe(child);
});

describe("Button", () => {
  const SAVE = "Save ";

  test("text in pieces is one label", () => {
    render(
      <Button>
        {SAVE}
        {3}
      </Button>,
    );
    expect(screen.getByText("Save 3")).toBeTruthy();
  });

  test("a caller's classes win, but not over the disabled background", () => {
    render(
      <Button testID="it" variant="contained" disabled className="rounded-full bg-success px-8">
        {SAVE}
      </Button>,
    );
    const classes = screen.getByTestId("it").props.className.split(" ");
    expect(classes).toEqual(expect.arrayContaining(["bg-surface-2", "rounded-full", "px-8"]));
    expect(classes).not.toEqual(expect.arrayContaining(["bg-success"]));
    expect(classes).not.toContain("rounded-button");
  });
});
