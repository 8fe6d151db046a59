import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Profiler, type ReactNode } from "react";
import { Dimensions, StyleSheet, View } from "react-native";
import type { PanGesture } from "react-native-gesture-handler";
import { fireGestureHandler, getByGestureTestId } from "react-native-gesture-handler/jest-utils";
import { I18nProvider } from "@/i18n/provider";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { ExerciseRowList, type ExerciseRowListProps } from "./ExerciseRowList";
import { droppedOrder } from "./row-slots";

const SLOT_HEIGHT = 72;

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));

const rowsOf = (ids: string) => [...ids].map((id) => ({ id, exercise: { name: id.toUpperCase() } }));

const onRedraw = jest.fn();
const wrapper = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>
      <Profiler id="rows" onRender={onRedraw}>
        {children}
      </Profiler>
    </ThemeProvider>
  </I18nProvider>
);

function show(ids: string, props: Partial<ExerciseRowListProps> = {}) {
  const calls = { onEdit: jest.fn(), onReorder: jest.fn(async () => undefined as unknown) };
  render(
    <ExerciseRowList
      rows={rowsOf(ids)}
      letters={[]}
      canEdit
      isDragEnabled
      isActionBusy={false}
      onReplace={jest.fn()}
      onToggleSuperset={jest.fn()}
      onRemove={jest.fn()}
      {...calls}
      {...props}
    />,
    { wrapper },
  );
  return calls;
}

const drag = (id: string, slots: number, part = "handle") =>
  act(async () =>
    fireGestureHandler<PanGesture>(getByGestureTestId(`${part} ${id}`), [
      { translationY: 0 },
      { translationY: (slots / 2) * SLOT_HEIGHT },
      { translationY: slots * SLOT_HEIGHT },
    ]),
  );

const nth = (label: string, index: number) => screen.getAllByLabelText(label)[index] ?? screen.root;

test.each([
  ["a", 2.6, "bcda"],
  ["a", 99, "bcda"],
  ["d", -99, "dabc"],
  ["c", -1.2, "acbd"],
])("%s is dragged by %d slots", async (id, slots, expected) => {
  const { onReorder } = show("abcd");
  await drag(id, slots);
  expect(onReorder.mock.calls).toEqual([[[...expected]]]);
});

test("a row that is dropped where it was isn't reordered, and a slow press on it counts as a press", async () => {
  const { onReorder, onEdit } = show("abcd");
  await drag("b", 0.4);
  await drag("b", 0);
  expect(onEdit).not.toHaveBeenCalled();
  await drag("b", 0, "row");
  expect(onEdit).toHaveBeenCalledTimes(1);
  expect(onReorder).not.toHaveBeenCalled();
});

test("after a refused reordering the rows are in their old order again", async () => {
  const onReorder = jest.fn().mockRejectedValue(new Error("down"));
  show("abc", { onReorder });
  await drag("a", 1);
  await drag("c", -1);
  expect(onReorder.mock.calls).toEqual([[["b", "a", "c"]], [["a", "c", "b"]]]);
});

test("dragging one of 20 rows re-renders nothing", async () => {
  const redrawn: number[] = [];
  show("abcdefghijklmnopqrst", { onReorder: async () => redrawn.push(onRedraw.mock.calls.length) });
  onRedraw.mockClear();
  await drag("a", 19);
  expect(redrawn).toEqual([0]);
});

test("rows that were added or removed during a drag are taken into account", () => {
  expect(droppedOrder([..."bcad"], [..."abdx"])).toEqual([..."badx"]);
});

test("a screen reader moves rows by one, within the list", async () => {
  const { onReorder } = show("abc");
  const move = (index: number, actionName: string) =>
    act(async () =>
      fireEvent(nth("Hold and drag to reorder", index), "accessibilityAction", {
        nativeEvent: { actionName },
      }),
    );
  await move(0, "moveUp");
  await move(2, "moveDown");
  expect(onReorder).not.toHaveBeenCalled();
  await move(2, "moveUp");
  expect(onReorder.mock.calls).toEqual([[["a", "c", "b"]]]);
});

test("the menu of a row links it with the next one, except in the last row", () => {
  const onToggleSuperset = jest.fn();
  show("ab", { onToggleSuperset });
  const openMenu = (index: number) => fireEvent.press(nth("More", index));
  openMenu(1);
  expect(screen.queryByText("Superset with next exercise")).toBeNull();
  expect(screen.getByText("Remove exercise")).toBeOnTheScreen();
  openMenu(0);
  expect(screen.getByText("Superset with next exercise")).toBeOnTheScreen();
});

test("outside the edit mode there is nothing to press", () => {
  show("ab", { canEdit: false, isDragEnabled: false });
  expect(screen.queryAllByRole("button")).toEqual([]);
  expect(screen.getByLabelText("A")).toBeOnTheScreen();
});

test("a row is high enough for both of its lines with a large font", () => {
  const usual = Dimensions.get("window");
  Dimensions.set({ window: { ...usual, fontScale: 2 } });
  show("a");
  const lines = [screen.getByText("A"), screen.getByText(/×/)].map(
    ({ props }) => StyleSheet.flatten(props.style).lineHeight,
  );
  const heights = screen
    .UNSAFE_getAllByType(View)
    .map(({ props }) => StyleSheet.flatten(props.style)?.height);
  expect(heights.find(Boolean)).toBeGreaterThan(lines.reduce((sum, line) => sum + line));
  Dimensions.set({ window: usual });
});
