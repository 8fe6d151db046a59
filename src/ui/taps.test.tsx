import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { type ReactElement, type ReactNode, useState } from "react";
import { Text, View } from "react-native";
import { I18nProvider } from "@/i18n/provider";
import { Dialog } from "./Dialog";
import { MenuRow } from "./menu/MenuRow";
import { Pressable, type PressableProps } from "./Pressable";
import { Switch } from "./Switch";
import { Sheet } from "./sheet/Sheet";
import { SheetHost } from "./sheet/SheetHost";
import { SelectionBar } from "./staff/lists/SelectionBar";
import { ThemeProvider } from "./theme/ThemeProvider";
import { usePointerEventsOnceSeen, usePointerEventsOnceStill } from "./use-pointer-events-once-seen";
import { noteViewChange } from "./use-tap-guard";

jest.unmock("@/ui/use-tap-guard");
jest.unmock("@/ui/use-pointer-events-once-seen");
jest.useFakeTimers();

const heard: string[] = [];
const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
beforeEach(async () => {
  heard.length = 0;
  await wait(1000);
});

const Control = ({ name, ...props }: { name: string } & PressableProps) => (
  <Pressable {...props} testID={name} onPress={() => heard.push(name)} />
);
const App = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>
      <SheetHost>{children}</SheetHost>
    </ThemeProvider>
  </I18nProvider>
);
const List = ({ rows }: { rows: string }) => <Text>{usePointerEventsOnceSeen(rows)}</Text>;
const Page = () => (
  <View {...usePointerEventsOnceStill()}>
    <Control name="Log out" />
  </View>
);
/** Renders them, and waits until taps on them count. */
const shown = async (controls: ReactElement) => {
  render(controls, { wrapper: App });
  await wait(1000);
};
const tap = (name: string, place = 100, msAgo = 0) => {
  const nativeEvent = { timestamp: performance.now() - msAgo, pageX: place, pageY: place };
  act(() => void fireEvent.press(screen.getByTestId(name), { nativeEvent }));
};

test("a double tap counts once, except on controls that count each tap", async () => {
  await shown(
    <>
      <Control name="Send" />
      <Control name="+" countsEachTap />
    </>,
  );
  for (const name of ["Send", "Send", "+", "+", "+"]) tap(name, name === "+" ? 300 : 100);
  expect(heard).toEqual(["Send", "+", "+", "+"]);
});

test("a second tap at the same place counts only when the first one's effect has been visible long enough", async () => {
  await shown(
    <>
      <Control name="Delete" />
      <Control name="Yes, delete" />
    </>,
  );
  tap("Delete");
  await wait(380);
  for (const name of ["Delete", "Yes, delete"]) tap(name, 108);
  expect(heard).toEqual(["Delete"]);
  // At another place nothing has changed.
  tap("Yes, delete", 160);
  expect(heard).toEqual(["Delete", "Yes, delete"]);
  await wait(450);
  tap("Delete", 160);
  expect(heard).toEqual(["Delete", "Yes, delete", "Delete"]);
});

test("taps just after an overlay has opened are ignored, for longer at the place of the last tap", async () => {
  await shown(
    <>
      <Control name="Delete" />
      <Control name="Yes, delete" />
    </>,
  );
  tap("Delete");
  await wait(1500);
  noteViewChange();
  await wait(150);
  for (const place of [100, 300]) tap("Yes, delete", place);
  await wait(100);
  tap("Yes, delete");
  // The finger came down before the question appeared, but the touch is handled only now.
  tap("Yes, delete", 300, 400);
  expect(heard).toEqual(["Delete"]);
  tap("Yes, delete", 300);
  expect(heard).toEqual(["Delete", "Yes, delete"]);
});

test("a control that a late response enables or replaces ignores taps until it has been visible long enough", async () => {
  const bill = (isPaid: boolean, isBusy = false) => (
    <Control key={`${isPaid}`} name={isPaid ? "Done" : "I've paid"} disabled={isBusy} />
  );
  await shown(bill(false));
  tap("I've paid");
  screen.rerender(bill(false, true));
  await wait(1500);
  screen.rerender(bill(false));
  await wait(250);
  tap("I've paid");
  screen.rerender(bill(true));
  await wait(250);
  tap("Done");
  expect(heard).toEqual(["I've paid"]);
  await wait(100);
  tap("Done");
  expect(heard).toEqual(["I've paid", "Done"]);
});

test("an irreversible control ignores impatient taps at the place of the last tap, but no others", async () => {
  await shown(
    <>
      <Control name="Lead" />
      <Control name="Accept" isIrreversible />
    </>,
  );
  tap("Lead");
  noteViewChange();
  await wait(600);
  tap("Accept");
  expect(heard).toEqual(["Lead"]);
  tap("Accept", 200);
  await wait(1250);
  tap("Accept", 200);
  expect(heard).toEqual(["Lead", "Accept", "Accept"]);
});

test("a red menu item that only opens a question isn't treated as irreversible", async () => {
  const ask = jest.fn();
  const item = { label: "Delete", destructive: true };
  await shown(
    <>
      <Control name="More" />
      <MenuRow item={item} selected={false} isFound={false} onPress={ask} />
    </>,
  );
  tap("More");
  noteViewChange();
  await wait(500);
  const nativeEvent = { timestamp: performance.now(), pageX: 100, pageY: 100 };
  fireEvent.press(screen.getByText("Delete"), { nativeEvent });
  expect(ask).toHaveBeenCalledTimes(1);
});

test("a red button that replaces the one that led to it ignores impatient taps", async () => {
  const onDelete = jest.fn(async () => undefined);
  await shown(<SelectionBar count={2} onDelete={onDelete} />);
  const tapDelete = async (rest: number) => {
    const nativeEvent = { timestamp: performance.now(), pageX: 300, pageY: 100 };
    fireEvent.press(screen.getByRole("button", { name: "Delete selected" }), { nativeEvent });
    await wait(rest);
  };
  for (const rest of [600, 700]) await tapDelete(rest);
  expect(onDelete).not.toHaveBeenCalled();
  await tapDelete(0);
  expect(onDelete).toHaveBeenCalledTimes(1);
});

test("presses by key or screen reader count at once, and so do touches with another clock's timestamp", async () => {
  await shown(<Control name="Close" />);
  noteViewChange();
  fireEvent.press(screen.getByTestId("Close"));
  await wait(500);
  tap("Close", 100, 3_600_000);
  expect(heard).toEqual(["Close", "Close"]);
});

test("a double tap changes a switch once, while each press of a key counts", async () => {
  await shown(<Switch accessibilityLabel="Offers" onChange={(isOn) => heard.push(String(isOn))} />);
  const change = async (after: number) => {
    await wait(after);
    fireEvent(screen.getByLabelText("Offers"), "valueChange", true);
  };
  for (const pause of [0, 300]) await change(pause);
  expect(heard).toEqual(["true", "true"]);
  fireEvent(screen.getByLabelText("Offers"), "touchStart");
  for (const pause of [500, 300, 200]) await change(pause);
  expect(heard).toEqual(["true", "true", "true", "true"]);
});

test("the second tap of a double tap doesn't close the dialog that the first one has opened", async () => {
  const asks = (isAsked: boolean) => (
    <>
      <Control name="Close" />
      <Dialog open={isAsked} title="Discard your changes?" onClose={() => heard.push("beside it")} />
    </>
  );
  const tapBeside = () => {
    const nativeEvent = { timestamp: performance.now(), pageX: 100, pageY: 100 };
    fireEvent(screen.getByTestId("scrim"), "responderRelease", { nativeEvent, preventDefault: jest.fn() });
  };
  await shown(asks(false));
  tap("Close");
  screen.rerender(asks(true));
  await wait(350);
  tapBeside();
  expect(heard).toEqual(["Close"]);
  await wait(150);
  tapBeside();
  expect(heard).toEqual(["Close", "beside it"]);
});

function Day() {
  const [isEditing, setIsEditing] = useState(true);
  return (
    <>
      <Control name="Add water" />
      <Sheet open={isEditing} onClose={() => setIsEditing(false)} />
    </>
  );
}

test("the page takes taps as soon as the sheet over it begins to close", async () => {
  await shown(<Day />);
  expect(screen.queryByTestId("Add water")).toBeNull();
  tap("sheet backdrop", 10);
  // Browsers send no touches to covered elements.
  expect(screen.getByTestId("Add water")).toBeTruthy();
  await wait(260);
  tap("Add water", 300);
  expect(heard).toEqual(["Add water"]);
});

test("content that appears or moves by itself ignores touches for a moment; content that only grows doesn't", async () => {
  render(<List rows="dates" />);
  const hears = () => screen.queryByText("auto") !== null;
  expect(hears()).toBe(false);
  await wait(300);
  expect(hears()).toBe(true);
  screen.rerender(<List rows="dates,figs" />);
  expect(hears()).toBe(true);
  screen.rerender(<List rows="date balls,dates,figs" />);
  expect(hears()).toBe(false);
  await wait(300);
  expect(hears()).toBe(true);
});

test("rows appended to a list that has just appeared don't prolong the moment in which it ignores touches", async () => {
  render(<List rows="dates" />);
  await wait(200);
  screen.rerender(<List rows="dates,figs" />);
  await wait(100);
  expect(screen.getByText("auto")).toBeTruthy();
  // Once the appended rows have been visible, too, a row in their place counts as new.
  await wait(300);
  screen.rerender(<List rows="dates,plums" />);
  expect(screen.getByText("none")).toBeTruthy();
  await wait(200);
  screen.rerender(<List rows="plums,dates" />);
  await wait(100);
  expect(screen.getByText("none")).toBeTruthy();
  await wait(200);
  expect(screen.getByText("auto")).toBeTruthy();
});

test("the first rows of an empty list ignore touches for a moment, too", async () => {
  render(<List rows="" />);
  await wait(300);
  screen.rerender(<List rows="dates" />);
  expect(screen.getByText("none")).toBeTruthy();
  await wait(300);
  expect(screen.getByText("auto")).toBeTruthy();
});

test("a button ignores taps while late rows push it down", async () => {
  render(<Page />);
  const becomes = (height: number) =>
    fireEvent(screen.getByTestId("Log out"), "layout", { nativeEvent: { layout: { height } } });
  becomes(900);
  await wait(300);
  becomes(1000);
  tap("Log out");
  expect(heard).toEqual([]);
  await wait(300);
  tap("Log out");
  expect(heard).toEqual(["Log out"]);
});
