import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { GestureDetector, type PanGesture } from "react-native-gesture-handler";
import { fireGestureHandler } from "react-native-gesture-handler/jest-utils";
import { Text } from "../../Text";
import { GroupedListRow } from "./GroupedListRow";
import { GroupedListSection } from "./GroupedListSection";
import { SwipeActionButtons } from "./SwipeActionButtons";

function List({ names }: { names: readonly string[] }) {
  return names.map((name) => (
    <GroupedListRow key={name} title={name} swipeActions={[{ label: `Edit ${name}` }]} />
  ));
}

/** Drags a row to the left, with the events that a phone sends meanwhile. */
const drag = (name: string, distance: number) =>
  act(async () => {
    const names = screen.getAllByText(/^[A-Z]$/).map(({ props }) => props.children);
    const { gesture } = screen.UNSAFE_getAllByType(GestureDetector)[names.indexOf(name)]?.props ?? {};
    fireGestureHandler<PanGesture>(gesture, [
      { translationX: 0, velocityX: 0 },
      { translationX: -distance, velocityX: 0 },
    ]);
  });
const openRows = () => screen.queryAllByTestId("open row").length;

test("dragging a row far enough opens it and closes the one that was open, of any list", async () => {
  render(
    <>
      <List names={["A"]} />
      <List names={["B", "C"]} />
    </>,
  );
  await drag("A", 70);
  expect(openRows()).toBe(0);
  await drag("A", 90);
  expect(openRows()).toBe(1);
  await drag("C", 90);
  expect(openRows()).toBe(1);
  fireEvent.press(screen.getByTestId("open row"));
  expect(openRows()).toBe(0);
});

test("after an open row was deleted the next one opens as usual", async () => {
  render(<List names={["A", "B"]} />);
  await drag("A", 90);
  screen.rerender(<List names={["B"]} />);
  await drag("B", 90);
  expect(openRows()).toBe(1);
});

test("a swipe action closes its row before it runs", () => {
  const done: string[] = [];
  render(
    <SwipeActionButtons
      isCompact
      swipeActions={[{ label: "Edit", onPress: () => done.push("edit") }]}
      swipeableMethods={{ close: () => done.push("close") }}
    />,
  );
  fireEvent.press(screen.getByLabelText("Edit"));
  expect(done).toEqual(["close", "edit"]);
});

test("a row that does nothing else still tells a screen reader its actions", () => {
  const approve = jest.fn();
  render(<GroupedListRow title="Plan" swipeActions={[{ label: "Approve", onPress: approve }]} />);
  fireEvent(screen.getByText("Plan"), "accessibilityAction", { nativeEvent: { actionName: "Approve" } });
  expect(approve).toHaveBeenCalledTimes(1);
});

const LOOSE_TEXT = "loose text";
const texts = () => screen.getAllByText(/./).map(({ props }) => props.children);

test("texts and numbers get a look, elements stay, and what is absent isn't drawn", () => {
  render(
    <GroupedListSection title="Plans" count={0}>
      <GroupedListRow title="One" trailing={0} subtitle={false} />
      {null}
      {LOOSE_TEXT}
      <GroupedListRow title="Two" trailing={<Text>more</Text>} swipeActions={[]} />
    </GroupedListSection>,
  );
  expect(texts()).toEqual(["Plans · 0", "One", "0", "Two", "more"]);
});
