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

test("two taps that arrive together are one, unless each is meant", async () => {
  await shown(
    <>
      <Control name="Send" />
      <Control name="+" countsEachTap />
    </>,
  );
  for (const name of ["Send", "Send", "+", "+", "+"]) tap(name, name === "+" ? 300 : 100);
  expect(heard).toEqual(["Send", "+", "+", "+"]);
});

test("whatever lies there by now, a second tap at one place counts once the first one's effect was seen", async () => {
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

test("on a slow phone a second tap comes before the answer to the first, or just after it", async () => {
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

test("what comes with a late answer, or can be pressed again by then, has to be seen, too", async () => {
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

test("what can't be taken back hears no impatient tap at its place, and any other at once", async () => {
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

test("an entry of a menu that only asks whether to delete is heard under the finger that has opened it", async () => {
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

test("a red button that takes the place of the one that led to it hears no impatient tap", async () => {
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

test("keys and screen readers are heard at once, and so is a touch that another clock has timed", async () => {
  await shown(<Control name="Close" />);
  noteViewChange();
  fireEvent.press(screen.getByTestId("Close"));
  await wait(500);
  tap("Close", 100, 3_600_000);
  expect(heard).toEqual(["Close", "Close"]);
});

test("a switch that is tapped twice out of habit has changed once, and hears each press of a key", async () => {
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

test("a question that has come by a tap stays when the second one falls beside it", async () => {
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

test("the page is there for the next tap as soon as a sheet that somebody leaves falls", async () => {
  await shown(<Day />);
  expect(screen.queryByTestId("Add water")).toBeNull();
  tap("sheet backdrop", 10);
  // Browsers send no touches to covered elements.
  expect(screen.getByTestId("Add water")).toBeTruthy();
  await wait(260);
  tap("Add water", 300);
  expect(heard).toEqual(["Add water"]);
});

test("what comes or moves by itself hears touches a moment later, and what only grows goes on hearing them", async () => {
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

test("the rows of a list that was empty until now come by themselves, too", async () => {
  render(<List rows="" />);
  await wait(300);
  screen.rerender(<List rows="dates" />);
  expect(screen.getByText("none")).toBeTruthy();
  await wait(300);
  expect(screen.getByText("auto")).toBeTruthy();
});

test("what ends something hears no tap on its way while late rows push it down", async () => {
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
