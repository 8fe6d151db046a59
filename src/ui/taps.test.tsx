import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { type ReactNode, useState } from "react";
import { type GestureResponderEvent, Text, View } from "react-native";
import { I18nProvider } from "@/i18n/provider";
import { Dialog } from "./Dialog";
import { Pressable, type PressableProps } from "./Pressable";
import { Switch } from "./Switch";
import { Sheet } from "./sheet/Sheet";
import { SheetHost } from "./sheet/SheetHost";
import { ThemeProvider } from "./theme/ThemeProvider";
import { noteChangedView, noteTouch } from "./use-meant-taps";
import { useTouchesOnceSeen, useTouchesOnceStill } from "./use-touches-once-seen";

jest.unmock("@/ui/use-meant-taps");
jest.unmock("@/ui/use-touches-once-seen");
jest.useFakeTimers();

const heard: string[] = [];
let clock = 0;
beforeEach(() => {
  heard.length = 0;
  clock += 10_000;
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
const List = ({ rows }: { rows: string }) => <Text>{useTouchesOnceSeen(rows)}</Text>;
const Page = () => (
  <View {...useTouchesOnceStill()}>
    <Control name="Log out" />
  </View>
);
const tap = (name: string, at: number, place = 100) => {
  const nativeEvent = { timestamp: clock + at, pageX: place, pageY: place };
  act(() => void fireEvent.press(screen.getByTestId(name), { nativeEvent }));
};
const draw = () => act(() => jest.advanceTimersByTimeAsync(40));

test("two taps that arrive together are one, unless each is meant", async () => {
  render(
    <>
      <Control name="Send" />
      <Control name="+" countsEachTap />
    </>,
  );
  tap("Send", 0);
  tap("Send", 90);
  await draw();
  // The app was busy drawing the first when the finger came down.
  tap("Send", 20);
  tap("Send", 400);
  for (const at of [1000, 1080, 1160]) tap("+", at, 160);
  expect(heard).toEqual(["Send", "Send", "+", "+", "+"]);
});

test("what is ticked, chosen or opened twice out of habit stays so, and can be taken back once that was seen", async () => {
  render(
    <>
      <Control name="Eaten" aria-checked={false} />
      <Control name="Log" accessibilityState={{ expanded: false }} />
      <Control name="Stressed" aria-selected={false} />
      <Control name="Make superset" isToggle />
    </>,
  );
  for (const [name, place] of [
    ["Eaten", 100],
    ["Log", 300],
    ["Stressed", 400],
    ["Make superset", 500],
  ] as const) {
    heard.length = 0;
    tap(name, 0, place);
    await draw();
    for (const at of [400, 950]) tap(name, at, place);
    expect(heard).toEqual([name]);
    tap(name, 1200, place);
    await draw();
    expect(heard).toEqual([name, name]);
  }
});

test("whoever looks from one tab to the next and back means both", async () => {
  render(
    <>
      <Control name="Monday" aria-selected />
      <Control name="Tuesday" aria-selected={false} />
    </>,
  );
  for (const [name, at, place] of [
    ["Monday", 0, 100],
    ["Tuesday", 350, 200],
    ["Monday", 700, 100],
  ] as const) {
    tap(name, at, place);
    await draw();
  }
  expect(heard).toEqual(["Monday", "Tuesday", "Monday"]);
});

test("a switch that is tapped twice out of habit has changed once, and hears each press of a key", async () => {
  render(<Switch accessibilityLabel="Offers" onChange={(isOn) => heard.push(String(isOn))} />, {
    wrapper: App,
  });
  const change = async (after: number) => {
    await act(() => jest.advanceTimersByTimeAsync(after));
    fireEvent(screen.getByLabelText("Offers"), "valueChange", true);
  };
  for (const pause of [0, 400]) await change(pause);
  expect(heard).toEqual(["true", "true"]);
  fireEvent(screen.getByLabelText("Offers"), "touchStart");
  for (const pause of [1200, 900, 200]) await change(pause);
  expect(heard).toEqual(["true", "true", "true", "true"]);
});

test("a second tap out of habit is for the control that had the first, whatever lies there by now", async () => {
  render(
    <>
      <Control name="Delete" />
      <Control name="Yes, delete" />
    </>,
  );
  tap("Delete", 0);
  await draw();
  for (const at of [180, 400, 1000]) tap("Yes, delete", at, 108);
  expect(heard).toEqual(["Delete"]);
  // Another place, a later moment, and a key or screen reader.
  tap("Yes, delete", 1010, 160);
  await draw();
  tap("Delete", 2300, 160);
  await draw();
  fireEvent.press(screen.getByTestId("Yes, delete"));
  expect(heard).toEqual(["Delete", "Yes, delete", "Delete", "Yes, delete"]);
});

test("nobody can have meant what has only just come over the page, or was uncovered", async () => {
  render(
    <>
      <Control name="Delete" />
      <Control name="Yes, delete" />
    </>,
  );
  tap("Delete", 0);
  await draw();
  // A slow phone asks so late that the tap which follows it is the second one.
  jest.spyOn(performance, "now").mockReturnValueOnce(clock + 1500);
  noteChangedView();
  tap("Yes, delete", 1650, 300);
  tap("Yes, delete", 2000);
  expect(heard).toEqual(["Delete"]);
  tap("Yes, delete", 2010, 300);
  expect(heard).toEqual(["Delete", "Yes, delete"]);
});

test("whoever presses a busy button until its sheet has gone means nothing of what lay behind it", async () => {
  render(<Control name="Next bill" />);
  const touch = (at: number) =>
    noteTouch({ nativeEvent: { timestamp: clock + at, pageX: 100, pageY: 100 } } as GestureResponderEvent);
  const press = async (at: number) => {
    touch(at);
    tap("Next bill", at + 60);
    await draw();
  };
  for (const at of [3000, 3600, 4200]) touch(at);
  jest.spyOn(performance, "now").mockReturnValueOnce(clock + 4100);
  noteChangedView();
  for (const at of [4700, 5200]) await press(at);
  expect(heard).toEqual([]);
  // By now the page was seen.
  await press(5700);
  expect(heard).toEqual(["Next bill"]);
});

test("whoever leaves one thing after the other, or taps beside a menu to reach what lies there, means each tap", async () => {
  render(
    <>
      <Control name="Close food" wayOut="button" />
      <Control name="Close meal" wayOut="button" />
      <Control name="Edit" />
      <Control name="beside the menu" wayOut="beside" />
      <Control name="Train" />
    </>,
  );
  const tapInTurn = async (...taps: [name: string, at: number][]) => {
    for (const [name, at] of taps) {
      tap(name, at);
      await draw();
    }
  };
  await tapInTurn(["Close food", 0], ["Close meal", 400], ["Close meal", 700], ["Edit", 1400]);
  await tapInTurn(["beside the menu", 5000], ["Train", 5400], ["Train", 5700]);
  expect(heard).toEqual(["Close food", "Close meal", "beside the menu", "Train"]);
});

const asks = (isAsked: boolean, way: "button" | "beside") => (
  <>
    <Control name="Close" wayOut={way} />
    <Control name="Train" />
    <Dialog open={isAsked} title="Discard your changes?" onClose={() => heard.push("beside the question")} />
  </>
);
const tapBeside = (at: number) => {
  const nativeEvent = { timestamp: clock + at, pageX: 100, pageY: 100 };
  fireEvent(screen.getByTestId("scrim"), "responderRelease", { nativeEvent, preventDefault: jest.fn() });
};

test.each(["button", "beside"] as const)(
  "a question that came by a tap (%s) stays when the second one falls beside it",
  async (way) => {
    jest.advanceTimersByTime(clock - performance.now());
    render(asks(false, way), { wrapper: App });
    tap("Close", 0);
    screen.rerender(asks(true, way));
    await draw();
    tapBeside(800);
    expect(heard).toEqual(["Close"]);
    tapBeside(2000);
    // What shines through is reached by the next tap, and what the question was about stays.
    screen.rerender(asks(false, way));
    await draw();
    for (const name of ["Close", "Train"]) tap(name, 2800);
    expect(heard).toEqual(["Close", "beside the question", "Train"]);
  },
);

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
  // Sheets go by the phone's clock.
  jest.advanceTimersByTime(clock - performance.now());
  render(<Day />, { wrapper: App });
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(screen.queryByTestId("Add water")).toBeNull();
  tap("sheet backdrop", 1000, 10);
  // A browser gives what is covered no touch at all.
  expect(screen.getByTestId("Add water")).toBeTruthy();
  await act(() => jest.advanceTimersByTimeAsync(260));
  tap("Add water", 1300, 300);
  expect(heard).toEqual(["Add water"]);
});

test("an element may be another control by now, and another element still the same one", async () => {
  const form = (step: string) => <Control name="Continue" control={step} />;
  const card = (exercise: string) => (
    <View>
      <Control key={exercise} name="Up next" control="next" countsEachTap />
    </View>
  );
  render(form("age"));
  tap("Continue", 0);
  await draw();
  screen.rerender(form("height"));
  for (const at of [400, 950]) tap("Continue", at);
  expect(heard).toEqual(["Continue"]);
  // Whoever is quick taps once for each question.
  tap("Continue", 1050);
  expect(heard).toEqual(["Continue", "Continue"]);

  screen.unmount();
  render(card("squat"));
  tap("Up next", 3000);
  screen.rerender(card("lunge"));
  tap("Up next", 3200);
  expect(heard.slice(2)).toEqual(["Up next", "Up next"]);
});

test("what comes or moves by itself hears touches a moment later, and what only grows goes on hearing them", () => {
  render(<List rows="dates" />);
  const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));
  const hears = () => screen.queryByText("auto") !== null;
  expect(hears()).toBe(false);
  wait(300);
  expect(hears()).toBe(true);
  screen.rerender(<List rows="dates,figs" />);
  expect(hears()).toBe(true);
  screen.rerender(<List rows="date balls,dates,figs" />);
  expect(hears()).toBe(false);
  wait(300);
  expect(hears()).toBe(true);
});

test("the rows of a list that was empty until now come by themselves, too", () => {
  render(<List rows="" />);
  act(() => jest.advanceTimersByTime(300));
  screen.rerender(<List rows="dates" />);
  expect(screen.getByText("none")).toBeTruthy();
  act(() => jest.advanceTimersByTime(300));
  expect(screen.getByText("auto")).toBeTruthy();
});

test("what ends something hears no tap on its way while late rows push it down", () => {
  render(<Page />);
  const becomes = (height: number) =>
    fireEvent(screen.getByTestId("Log out"), "layout", { nativeEvent: { layout: { height } } });
  becomes(900);
  act(() => jest.advanceTimersByTime(300));
  becomes(1000);
  tap("Log out", 300);
  expect(heard).toEqual([]);
  act(() => jest.advanceTimersByTime(300));
  tap("Log out", 600);
  expect(heard).toEqual(["Log out"]);
});
