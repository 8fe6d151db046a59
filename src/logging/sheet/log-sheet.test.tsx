import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Modal } from "react-native";
import {
  closeLogSheet,
  type LogSheetRoute,
  openLogSheet,
  pushLogSheet,
  replaceLogSheet,
  useLogSheetStore,
} from "@/frame/log-sheet-routes";
import type { FoodLogSearchBodyProps } from "@/nutrition/food-log/FoodLogSearchBody";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { InApp } from "../../../test/InApp";
import { LogSheetHost } from "../LogSheetHost";
import type { LogSheetProps } from "./StepBody";

function mockSearch(step: FoodLogSearchBodyProps) {
  const { slot, initialQuery, selectedFood, onSelectFood, onSlotChange, onDone } = step;
  const food = { id: "soup", name: "Soup" };
  return (
    <>
      <Text onPress={() => onSelectFood(food, "sou")}>
        {selectedFood ? `eating ${selectedFood.name}` : `search ${slot} ${initialQuery ?? ""}`}
      </Text>
      <Text onPress={() => answers.push(onDone)}>log</Text>
      <Text onPress={() => onSlotChange?.("dinner")}>dinner</Text>
    </>
  );
}
jest.mock("@/nutrition/food-log/FoodLogSearchBody", () => ({ FoodLogSearchBody: mockSearch }));

const error = jest.spyOn(toast, "error").mockReturnValue("");
const calls: string[] = [];
/** The callbacks that the steps call after the server's response. */
const answers: (() => void)[] = [];
const stack = () => Stack.latest;

/** What the store holds. */
function Stack() {
  const { stack, current } = useLogSheetStore();
  Stack.latest = stack.map(({ k }) => k);
  Stack.current = current;
  return null;
}
Stack.latest = [] as string[];
Stack.current = null as LogSheetRoute | null;

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 4, 4, 10, 59) });
  calls.length = 0;
  error.mockClear();
});
afterEach(() => {
  act(closeLogSheet);
  pass();
  jest.useRealTimers();
});

const pass = () => act(() => void jest.advanceTimersByTime(1000));

function show(props: LogSheetProps = {}) {
  const on = (name: string) => () => void calls.push(name);
  render(
    <QueryClientProvider client={createAppQueryClient()}>
      <InApp>
        <Stack />
        <LogSheetHost
          onTellCoach={on("coach")}
          onLogHydration={on("water")}
          onLogWeight={on("weight")}
          {...props}
        />
      </InApp>
    </QueryClientProvider>,
  );
}
const open = (...routes: Parameters<typeof openLogSheet>[0][]) => {
  act(() => {
    for (const [index, route] of routes.entries()) (index === 0 ? openLogSheet : pushLogSheet)(route);
  });
  pass();
};
const press = (label: string) => {
  fireEvent.press(screen.getByText(label));
  pass();
};
const pressBack = () => {
  act(() => screen.UNSAFE_getByType(Modal).props.onRequestClose());
  pass();
};
const MENU = ["Activity", "Log food", "Water", "Weight", "Message coach"];
const shownOf = (labels: string[]) => labels.filter((label) => screen.queryByText(label));

test("the menu offers what this client can log, and opens it", () => {
  show();
  open({ k: "menu" });
  expect(shownOf(MENU)).toEqual(MENU.slice(0, 4));
  open({ k: "menu", only: ["water", "weight"] });
  expect(shownOf(MENU)).toEqual(["Water", "Weight"]);
  press("Water");
  expect([stack(), calls]).toEqual([[], ["water"]]);

  screen.unmount();
  show({ hasCoach: true, canLogFood: false });
  open({ k: "menu" });
  expect(shownOf(MENU)).toEqual(MENU);
  press("Log food");
  expect([stack(), error.mock.calls.length]).toEqual([["menu"], 1]);
  press("Message coach");
  expect([stack(), calls]).toEqual([[], ["water", "coach"]]);
});

test("an entry that isn't a step of the sheet closes it, and opens its dialog or counter", () => {
  const shell = { openLogCount: jest.fn(), patch: jest.fn(), goTab: jest.fn() };
  show({ shell, onLogHydration: undefined, onLogWeight: undefined });
  for (const label of ["Water", "Weight"]) {
    open({ k: "menu" });
    press(label);
    expect(stack()).toEqual([]);
  }
  expect(shell.openLogCount.mock.calls).toEqual([["water"]]);
  expect(shell.patch.mock.calls).toEqual([[{ dialog: "weight" }]]);
});

test("the food search fills the screen and keeps the stack of steps, forward and back", () => {
  show();
  open({ k: "menu" });
  press("Log food");
  expect(stack()).toEqual(["menu", "log.search"]);
  expect(screen.queryByText("Activity")).toBeNull();
  press("search breakfast ");
  expect(screen.getByText("Add food")).toBeTruthy();
  pressBack();
  expect(screen.getByText("search breakfast sou")).toBeTruthy();
  pressBack();
  expect(stack()).toEqual(["menu"]);
  expect(screen.getByText("Activity")).toBeTruthy();
});

test("a double tap goes one step forward or back, not two", () => {
  show();
  open({ k: "menu" });
  const twice = (element: ReturnType<typeof screen.getByText>) => {
    fireEvent.press(element);
    fireEvent.press(element);
    pass();
  };
  twice(screen.getByText("Log food"));
  expect(stack()).toEqual(["menu", "log.search"]);
  twice(screen.getByLabelText("Back"));
  expect(stack()).toEqual(["menu"]);
});

test("an open food at the first step closes before the sheet does", () => {
  show();
  open({ k: "log.search", slot: "snack", selectedFood: { id: "soup", name: "Soup" } });
  fireEvent.press(screen.getByLabelText("Back"));
  expect(screen.getByText("search snack ")).toBeTruthy();
  expect(screen.queryByLabelText("Back")).toBeNull();
  pressBack();
  expect(stack()).toEqual([]);
});

test("dismissing the sheet closes all steps at once", () => {
  show();
  open({ k: "menu" }, { k: "activity" }, { k: "activity.log", activityId: "yoga" });
  expect(screen.getByText("Yoga")).toBeTruthy();
  fireEvent.press(screen.getByTestId("sheet backdrop"));
  // While closing it still shows the last step.
  expect(screen.getByText("Yoga")).toBeTruthy();
  pass();
  expect([stack(), screen.queryByText("Yoga")]).toEqual([[], null]);
});

test("a new step replaces the current one, or opens the sheet; one that was closed changes nothing", () => {
  show();
  const replace = (step: LogSheetRoute) => {
    act(() => replaceLogSheet(step));
    return stack();
  };
  expect(replace({ k: "menu" })).toEqual(["menu"]);
  open({ k: "menu" }, { k: "log.search" });
  const left = Stack.current as LogSheetRoute;
  expect(replace({ k: "activity" })).toEqual(["menu", "activity"]);
  expect(replace({ ...left, slot: "dinner" } as LogSheetRoute)).toEqual(["menu", "activity"]);
  act(closeLogSheet);
  expect(replace(left)).toEqual([]);
});

test("a response closes the sheet only if the step that waited for it is still the current one", () => {
  show();
  const answer = () => act(() => answers.shift()?.());
  open({ k: "log.search", slot: "snack" });
  press("search snack ");
  press("log");
  press("dinner");
  answer();
  expect(stack()).toEqual([]);

  open({ k: "log.search", slot: "snack" });
  press("search snack ");
  press("log");
  pressBack();
  answer();
  expect(stack()).toEqual(["log.search"]);
  press("search snack sou");
  press("log");
  act(() => pushLogSheet({ k: "menu" }));
  answer();
  expect(stack()).toEqual(["log.search", "menu"]);
});
