import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { ScrollView } from "react-native";
import { GestureDetector, type PanGesture } from "react-native-gesture-handler";
import { fireGestureHandler } from "react-native-gesture-handler/jest-utils";
import { SwipeableTabContent } from "./SwipeableTabContent";
import { tabOffset, UnderlineTabs } from "./UnderlineTabs";

const TABS = [
  { id: "about", label: "About" },
  { id: "history", label: "History" },
  { id: "records", label: "Records" },
];

const layout = (width: number) => ({ nativeEvent: { layout: { x: 0, y: 0, width, height: 48 } } });

test("only another tab than the active one is chosen", () => {
  const onChange = jest.fn();
  render(<UnderlineTabs tabs={TABS} value="about" onChange={onChange} />);
  fireEvent.press(screen.getByRole("tab", { name: "About" }));
  fireEvent.press(screen.getByRole("tab", { name: "Records" }));
  expect(onChange.mock.calls).toEqual([["records"]]);
});

test("a hint points to tabs that don't fit, until the user scrolls the bar", () => {
  render(<UnderlineTabs tabs={TABS} value="about" />);
  const bar = screen.UNSAFE_getByType(ScrollView);
  const hint = () => screen.queryByRole("button", { name: "Records" });
  fireEvent(bar, "layout", layout(300));
  fireEvent(bar, "contentSizeChange", 305, 48);
  expect(hint()).toBeNull();
  fireEvent(bar, "contentSizeChange", 400, 48);
  expect(hint()).toBeTruthy();
  fireEvent(bar, "scrollBeginDrag");
  expect(hint()).toBeNull();
});

test.each([
  ["at the beginning", 0, 0],
  ["in the middle", 150, 118],
  ["near the end", 320, 200],
])("a tab %s is scrolled into view as far as there is content", (_, x, offset) => {
  expect(tabOffset({ x, width: 80 }, 300, 500)).toBe(offset);
});

test("a swipe long enough changes to the neighbour, if there is one", async () => {
  const onChange = jest.fn();
  const swipe = (translationX: number) =>
    act(async () => {
      const { gesture } = screen.UNSAFE_getByType(GestureDetector).props;
      fireGestureHandler<PanGesture>(gesture, [{ translationX: 0 }, { translationX }]);
    });
  render(<SwipeableTabContent tabs={TABS} value="history" onChange={onChange} />);
  await swipe(-50);
  await swipe(-60);
  await swipe(60);
  screen.unmount();
  render(<SwipeableTabContent tabs={TABS} value="about" onChange={onChange} />);
  await swipe(90);
  expect(onChange.mock.calls).toEqual([["records"], ["about"]]);
});
