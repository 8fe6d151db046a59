import { fireEvent, render, screen } from "@testing-library/react-native";
import { createRef } from "react";
import { Text } from "../Text";
import { GroupedListRow } from "./GroupedListRow";
import { GroupedListSection } from "./GroupedListSection";
import { swipeRowClosed, swipeRowOpens } from "./open-swipe-row";
import { SwipeActionButtons } from "./SwipeActionButtons";

const rowOf = () => ({ current: { close: jest.fn() } });

test("opening a row closes the one that is open, and never one that was closed or has gone", () => {
  const [first, second, third] = [rowOf(), rowOf(), rowOf()];
  const gone = createRef<{ close: () => void }>();
  swipeRowOpens(first);
  swipeRowOpens(first);
  expect(first.current.close).not.toHaveBeenCalled();
  swipeRowOpens(second);
  expect(first.current.close).toHaveBeenCalledTimes(1);
  // The first one has closed only now; the second is still the open one.
  swipeRowClosed(first);
  swipeRowOpens(third);
  expect(second.current.close).toHaveBeenCalledTimes(1);
  swipeRowClosed(third);
  swipeRowOpens(gone);
  swipeRowOpens(first);
  expect(third.current.close).not.toHaveBeenCalled();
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
