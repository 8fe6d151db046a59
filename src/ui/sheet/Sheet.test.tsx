import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { type ReactElement, type ReactNode, useState } from "react";
import { AccessibilityInfo, BackHandler, Keyboard, Modal, TextInput } from "react-native";
import type { PanGesture } from "react-native-gesture-handler";
import { fireGestureHandler, getByGestureTestId } from "react-native-gesture-handler/jest-utils";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { I18nProvider } from "@/i18n/provider";
import { isRestartBlocked } from "@/platform/lifecycle/restart-block";
import { cursorAboveKeyboard } from "../../../test/cursor-in-sheet";
import { sheetLayer } from "../../../test/fake-bottom-sheet";
import { closeKeyboard, openKeyboard } from "../../../test/fake-keyboard";
import { leaveAll, useUnsaved } from "../leaving/leave-guard";
import { Pressable } from "../Pressable";
import { PageShownContext } from "../page-shown";
import { StepFlow } from "../StepFlow";
import { AdminDrawer } from "../staff/AdminDrawer";
import { Text } from "../Text";
import { StaffSurface, useIsStaffSurface } from "../theme/StaffSurface";
import { ThemeProvider } from "../theme/ThemeProvider";
import { useDisclosure } from "../use-disclosure";
import type { RisingSheetProps } from "./RisingSheet";
import { Sheet } from "./Sheet";
import { useSheetContext } from "./SheetContext";
import { SheetFooter } from "./SheetFooter";
import { SheetHead } from "./SheetHead";
import { SheetHost } from "./SheetHost";
import { SheetScroll } from "./SheetScroll";
import { useBackStep } from "./use-back-step";

jest.useFakeTimers();

const listeners: (() => boolean | null | undefined)[] = [];
beforeEach(() => {
  Object.assign(sheetLayer, { ignoresRequests: false, requests: [] });
  jest.spyOn(BackHandler, "addEventListener").mockImplementation((type, handle) => {
    const listener = () => handle({ type, timeStamp: 0 });
    listeners.unshift(listener);
    return { remove: () => void listeners.splice(listeners.indexOf(listener), 1) };
  });
});

const pass = (ms: number) => act(() => void jest.advanceTimersByTime(ms));
const pressBack = () => {
  act(() => void listeners.some((listener) => listener()));
  pass(300);
};
const App = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>
      <SheetHost>{children}</SheetHost>
    </ThemeProvider>
  </I18nProvider>
);
const show = (element: ReactElement) => render(element, { wrapper: App });

function TwoSheets({ onClosed }: { onClosed: (name: string) => void }) {
  const [open, setOpen] = useState(["lower", "upper"]);
  return ["lower", "upper"].map((name) => (
    <Sheet
      key={name}
      open={open.includes(name)}
      onClose={() => {
        onClosed(name);
        setOpen(open.filter((other) => other !== name));
      }}
    />
  ));
}

function Place({ name }: { name: string }) {
  const { insideSheet } = useSheetContext();
  return <Text>{[name, insideSheet, useIsStaffSurface()].join(" ")}</Text>;
}

const stay = () => undefined;
const sheet = (
  { onClose = stay, ...props }: Partial<RisingSheetProps> & { screen?: boolean },
  text = "Content",
) => (
  <Sheet open onClose={onClose} {...props}>
    <Text>{text}</Text>
  </Sheet>
);

test("calls `onClose` only if the user has closed it", () => {
  const onClose = jest.fn();
  show(sheet({ onClose }));
  screen.rerender(sheet({ onClose, open: false }));
  pass(300);
  expect(screen.queryByText("Content")).toBeNull();
  expect(onClose).not.toHaveBeenCalled();

  screen.rerender(sheet({ onClose }));
  fireEvent.press(screen.getByTestId("sheet backdrop"));
  pass(300);
  expect(onClose).toHaveBeenCalledTimes(1);

  screen.rerender(sheet({ onClose, open: false }));
  screen.rerender(sheet({ onClose }));
  screen.rerender(sheet({ onClose, screen: true }));
  pass(300);
  screen.unmount();
  pass(300);
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(isRestartBlocked()).toBe(false);
});

test("reopens if its owner wants it again while it closes, and can then be closed by the user", () => {
  const onClose = jest.fn();
  show(sheet({ onClose }));
  screen.rerender(sheet({ onClose, open: false }));
  pass(100);
  screen.rerender(sheet({ onClose }));
  pass(1000);
  expect(screen.getByText("Content")).toBeTruthy();
  expect(onClose).not.toHaveBeenCalled();
  pressBack();
  expect(onClose).toHaveBeenCalledTimes(1);
});

function Assignment() {
  const { isOpen, open, close } = useDisclosure();
  return (
    <>
      <Text onPress={() => open(true)}>Assign</Text>
      {sheet({ open: isOpen, onClose: close })}
    </>
  );
}

test("reopens if it is opened again while the user closes it", () => {
  show(<Assignment />);
  const assign = () => fireEvent.press(screen.getByText("Assign", { includeHiddenElements: true }));
  assign();
  fireEvent.press(screen.getByTestId("sheet backdrop"));
  pass(100);
  assign();
  pass(1000);
  expect(screen.getByText("Content")).toBeTruthy();
  pressBack();
  pass(1000);
  expect(screen.queryByText("Content")).toBeNull();
});

test("retries `dismiss` once if the sheet doesn't close, unless it is wanted again", () => {
  sheetLayer.ignoresRequests = true;
  show(sheet({}));
  screen.rerender(sheet({ open: false }));
  pass(5000);
  expect(sheetLayer.requests).toEqual(["present", "dismiss", "dismiss"]);
  screen.rerender(sheet({}));
  screen.rerender(sheet({ open: false }));
  pass(700);
  screen.rerender(sheet({}));
  pass(5000);
  expect(sheetLayer.requests.slice(3)).toEqual(["present", "dismiss", "present"]);
});

test("the back key closes the newest sheet, and goes on to the screen when none is there", () => {
  const closed: string[] = [];
  show(<TwoSheets onClosed={(name) => closed.push(name)} />);
  pressBack();
  expect(closed).toEqual(["upper"]);
  pressBack();
  expect(closed).toEqual(["upper", "lower"]);
  expect(listeners).toHaveLength(0);
});

test("the back key does what the back button in the head does, and closes only a sheet without one", () => {
  const onBack = jest.fn();
  const onClose = jest.fn();
  const step = (goBack?: () => void, { open = true, locked = false } = {}) => (
    <Sheet open={open} onClose={onClose} locked={locked}>
      <SheetHead onBack={goBack} />
    </Sheet>
  );
  show(step(onBack));
  pressBack();
  screen.rerender(step(onBack, { locked: true }));
  pressBack();
  screen.rerender(step(onBack, { open: false }));
  pressBack();
  expect(onBack).toHaveBeenCalledTimes(1);
  screen.rerender(step());
  pass(1000);
  expect(onClose).not.toHaveBeenCalled();
  pressBack();
  expect(onClose).toHaveBeenCalledTimes(1);
});

function Search({ onBack }: { onBack: () => void }) {
  useBackStep(onBack);
  return null;
}

test("a search within a step gets the back key before the step does, also after the sheet was locked", () => {
  const pressed: string[] = [];
  const search = <Search onBack={() => void pressed.push("search")} />;
  const step = ({ isSearching = true, locked = false }) => (
    <Sheet open locked={locked} tall scrollable={false}>
      <StepFlow
        index={1}
        steps={[
          { key: "days", label: "Days", content: null },
          { key: "exercises", label: "Exercises", content: isSearching && search },
        ]}
        onIndexChange={(index) => void pressed.push(`step ${index}`)}
      />
    </Sheet>
  );
  show(step({ isSearching: false }));
  screen.rerender(step({}));
  pressBack();
  screen.rerender(step({ locked: true }));
  screen.rerender(step({}));
  pressBack();
  screen.rerender(step({ isSearching: false }));
  pressBack();
  expect(pressed).toEqual(["search", "search", "step 0"]);
});

test("the back key never goes back in a covered sheet, also after both have reappeared with their page", () => {
  const onBack = jest.fn();
  const onClose = jest.fn();
  const page = (isShown: boolean) => (
    <PageShownContext value={isShown}>
      <Sheet open>
        <SheetHead onBack={onBack} />
      </Sheet>
      {sheet({ onClose })}
    </PageShownContext>
  );
  show(page(true));
  screen.rerender(page(false));
  pass(1000);
  screen.rerender(page(true));
  pass(1000);
  pressBack();
  expect([onBack.mock.calls.length, onClose.mock.calls.length]).toEqual([0, 1]);
});

test("on a full-screen page the back key closes the sheet on it first", () => {
  const closePage = jest.fn();
  const page = (isPicking: boolean) => (
    <Sheet screen open onClose={closePage}>
      {sheet({ open: isPicking, onClose: closePicker }, "Picker")}
    </Sheet>
  );
  const closePicker = jest.fn(() => screen.rerender(page(false)));
  show(page(true));
  const back = () => act(() => screen.UNSAFE_getByType(Modal).props.onRequestClose());
  back();
  pass(300);
  expect([closePicker.mock.calls.length, closePage.mock.calls.length]).toEqual([1, 0]);
  back();
  expect(closePage).toHaveBeenCalledTimes(1);
});

test("a locked sheet can't be closed by the user, even if it was closing already", () => {
  const onClose = jest.fn();
  const tapBeside = () => {
    fireEvent.press(screen.getByTestId("sheet backdrop"));
  };
  show(sheet({ onClose, locked: true }));
  tapBeside();
  pressBack();
  expect(listeners).toHaveLength(1);
  screen.rerender(sheet({ onClose }));
  tapBeside();
  screen.rerender(sheet({ onClose, locked: true }));
  pass(1000);
  expect(screen.getByText("Content")).toBeTruthy();
  expect(onClose).not.toHaveBeenCalled();

  screen.rerender(sheet({ onClose }));
  tapBeside();
  pass(300);
  expect(onClose).toHaveBeenCalledTimes(1);
  screen.rerender(sheet({ onClose, locked: true, open: false }));
  pass(300);
  expect(screen.queryByText("Content")).toBeNull();
});

test("a locked sheet takes no taps and no typing until it is unlocked", () => {
  const endTyping = jest.spyOn(Keyboard, "dismiss").mockReturnValue();
  const change = jest.fn();
  const form = (locked: boolean) => (
    <Sheet open locked={locked}>
      <Text onPress={change}>More</Text>
      <SheetFooter>
        <Text onPress={change}>Save</Text>
      </SheetFooter>
    </Sheet>
  );
  const tapBoth = () => {
    fireEvent.press(screen.getByText("More"));
    fireEvent.press(screen.getByText("Save"));
  };
  show(form(false));
  expect(endTyping).not.toHaveBeenCalled();
  screen.rerender(form(true));
  tapBoth();
  expect(change).not.toHaveBeenCalled();
  expect(endTyping).toHaveBeenCalled();
  screen.rerender(form(false));
  tapBoth();
  expect(change).toHaveBeenCalledTimes(2);
});

test.each([false, true])("ignores taps while closing (full screen: %s)", (isScreen) => {
  const save = jest.fn();
  const form = (open: boolean) => (
    <Sheet open={open} screen={isScreen} onClose={stay}>
      <Text onPress={save}>Save</Text>
      <SheetFooter>
        <Text onPress={save}>Save and close</Text>
      </SheetFooter>
    </Sheet>
  );
  const tapBoth = () => {
    fireEvent.press(screen.getByText("Save"));
    fireEvent.press(screen.getByText("Save and close"));
  };
  show(form(true));
  tapBoth();
  screen.rerender(form(false));
  tapBoth();
  expect(save).toHaveBeenCalledTimes(2);
});

test("the cursor stays above the footer, which has no bottom inset above the keyboard", () => {
  const metrics = {
    frame: { x: 0, y: 0, width: 360, height: 640 },
    insets: { top: 24, right: 0, bottom: 48, left: 0 },
  };
  const form = (bottomOffset?: number) => (
    <SafeAreaProvider initialMetrics={metrics}>
      <App>
        <Sheet open tall scrollable={false}>
          <SheetScroll bottomOffset={bottomOffset} />
          <SheetFooter>
            <Text>Save</Text>
          </SheetFooter>
        </Sheet>
      </App>
    </SafeAreaProvider>
  );
  const layOutFooter = (height: number) =>
    fireEvent(screen.getByText("Save"), "layout", { nativeEvent: { layout: { height } } });
  render(form());
  layOutFooter(173);
  expect(cursorAboveKeyboard(12 + 173)).toBe(149);
  act(() => openKeyboard());
  layOutFooter(125);
  expect(cursorAboveKeyboard(12 + 125)).toBe(149);
  // Buttons of the form's own stand above the footer.
  expect(cursorAboveKeyboard(60 + 12 + 125)).toBe(60 + 12 + 149);
  act(closeKeyboard);
  screen.rerender(form(180));
  layOutFooter(173);
  expect(cursorAboveKeyboard(12 + 173)).toBe(180);
});

test("a staff form keeps the cursor clear of its buttons", () => {
  show(
    <AdminDrawer open footer={<Text>Save</Text>}>
      <TextInput />
    </AdminDrawer>,
  );
  expect(cursorAboveKeyboard(125)).toBe(149);
});

test("an unmounted footer removes only itself", () => {
  const content = (names: string[]) => (
    <Sheet open>
      {names.map((name) => (
        <SheetFooter key={name}>
          <Text>{name}</Text>
        </SheetFooter>
      ))}
    </Sheet>
  );
  const shown = () => ["Next", "Save"].filter((name) => screen.queryByText(name));
  show(content(["Next"]));
  screen.rerender(content(["Next", "Save"]));
  expect(shown()).toEqual(["Save"]);
  screen.rerender(content(["Save"]));
  expect(shown()).toEqual(["Save"]);
  screen.rerender(content(["Next", "Save"]));
  screen.rerender(content(["Next"]));
  expect(shown()).toEqual(["Next"]);
});

test("content and footer know that they are in a sheet, and from which workspace it was opened", () => {
  show(
    <StaffSurface>
      <Sheet open tall>
        <Place name="content" />
        <SheetFooter>
          <Place name="footer" />
        </SheetFooter>
      </Sheet>
    </StaffSurface>,
  );
  expect(screen.getByText("content true true")).toBeTruthy();
  expect(screen.getByText("footer true true")).toBeTruthy();
});

test("a screen reader finds only the newest sheet, and starts at its title", () => {
  const readFrom = jest.spyOn(AccessibilityInfo, "sendAccessibilityEvent");
  const page = (open: readonly string[]) => (
    <>
      <Text accessibilityRole="button">Page</Text>
      {["Food", "Unit"].map((title) => (
        <Sheet key={title} open={open.includes(title)}>
          <SheetHead title={title} />
          <SheetFooter>
            <Text accessibilityRole="button">{`Save ${title}`}</Text>
          </SheetFooter>
        </Sheet>
      ))}
    </>
  );
  const found = () =>
    [...screen.queryAllByRole("button"), ...screen.queryAllByRole("header")].map(({ props }) =>
      [props.children].flat().join(""),
    );
  show(page([]));
  expect(found()).toEqual(["Page"]);
  screen.rerender(page(["Food"]));
  expect(found()).toEqual(["Save Food", "Food"]);
  pass(0);
  screen.rerender(page(["Food", "Unit"]));
  expect(found()).toEqual(["Save Unit", "Unit"]);
  pass(0);
  expect(readFrom).toHaveBeenCalledTimes(2);
  screen.rerender(page([]));
  expect(found()).toContain("Page");
});

test("the screen reader starts again at the title of each new step, but not while the sheet closes", () => {
  const readFrom = jest.spyOn(AccessibilityInfo, "sendAccessibilityEvent").mockReturnValue();
  const step = (title: string, open = true) => (
    <Sheet open={open}>
      <SheetHead title={title} />
    </Sheet>
  );
  readFrom.mockClear();
  show(step("Activity"));
  pass(1000);
  expect(readFrom).toHaveBeenCalledTimes(1);
  screen.rerender(step("Log activity"));
  pass(250);
  expect(readFrom).toHaveBeenCalledTimes(1);
  pass(100);
  expect(readFrom).toHaveBeenCalledTimes(2);
  screen.rerender(step("Log", false));
  pass(1000);
  expect(readFrom).toHaveBeenCalledTimes(2);
});

test("after closing, the screen reader returns to the last pressed control that still exists", async () => {
  const readFrom = jest.spyOn(AccessibilityInfo, "sendAccessibilityEvent").mockReturnValue();
  const page = (open: boolean) => (
    <>
      <Pressable accessibilityLabel="More" />
      <Pressable accessibilityLabel="Entry of a menu" />
      <Sheet open={open} />
    </>
  );
  const more = { isConnected: true };
  show(page(false));
  fireEvent.press(screen.getByLabelText("More"), { currentTarget: more });
  fireEvent.press(screen.getByLabelText("Entry of a menu"), { currentTarget: { isConnected: false } });
  screen.rerender(page(true));
  pass(0);
  readFrom.mockClear();
  screen.rerender(page(false));
  await act(() => jest.advanceTimersByTimeAsync(300));
  expect(readFrom.mock.calls).toEqual([[more, "focus"]]);
});

function Form({ isSaving }: { isSaving: boolean }) {
  const [text, setText] = useState("");
  useUnsaved(text !== "", isSaving);
  return <TextInput aria-label="Note" value={text} onChangeText={setText} />;
}

const tapBeside = () => fireEvent.press(screen.getByTestId("sheet backdrop"));
const dragDown = () =>
  fireGestureHandler<PanGesture>(getByGestureTestId("sheet drag"), [{ translationY: 300 }]);
const tapClose = () => fireEvent.press(screen.getByRole("button", { name: "Close" }));

test.each([
  ["a tap beside it", false, tapBeside],
  ["a drag", false, dragDown],
  ["the back key", false, pressBack],
  ["its button", false, tapClose],
  ["the back key of a full screen", true, () => screen.UNSAFE_getAllByType(Modal)[0]?.props.onRequestClose()],
  ["the button of a full screen", true, tapClose],
  ["a tapped notification", false, leaveAll],
])("with unsaved input, the user is asked before %s closes the sheet", async (_name, isScreen, leave) => {
  const onClose = jest.fn();
  const form = (isSaving = false) => (
    <Sheet open screen={isScreen} onClose={onClose}>
      <SheetHead onClose={onClose} />
      <Form isSaving={isSaving} />
    </Sheet>
  );
  const go = async () => {
    act(() => void leave(onClose));
    await act(() => jest.advanceTimersByTimeAsync(400));
  };
  const answer = (name: string) => {
    fireEvent.press(screen.getByRole("button", { name }));
    pass(400);
  };
  show(form());
  fireEvent.changeText(screen.getByLabelText("Note"), "With rice");
  await go();
  answer("Keep editing");
  expect(onClose).not.toHaveBeenCalled();
  expect(screen.getByLabelText("Note").props.value).toBe("With rice");
  await go();
  answer("Discard");
  expect(onClose).toHaveBeenCalledTimes(1);

  screen.unmount();
  show(form());
  fireEvent.changeText(screen.getByLabelText("Note"), "With rice");
  screen.rerender(form(true));
  await go();
  expect(screen.queryByText("Discard what you entered?")).toBeNull();
  expect(onClose).toHaveBeenCalledTimes(2);
});

test("a tap outside a saved form that is closing asks nothing", () => {
  const form = (open: boolean) => (
    <Sheet open={open} onClose={stay}>
      <Form isSaving={false} />
    </Sheet>
  );
  show(form(true));
  fireEvent.changeText(screen.getByLabelText("Note"), "With rice");
  screen.rerender(form(false));
  tapBeside();
  expect(screen.queryByText("Discard what you entered?")).toBeNull();
});

function Broken(): ReactNode {
  throw new Error("A record without a name");
}

test.each(["the button", "the back key"])("%s closes a full-screen sheet that failed to render", (way) => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  const onClose = jest.fn();
  const page = (locked: boolean) => (
    <Sheet screen open locked={locked} onClose={onClose}>
      <Form isSaving={false} />
      {locked ? <Broken /> : null}
    </Sheet>
  );
  show(page(false));
  fireEvent.changeText(screen.getByLabelText("Note"), "With rice");
  // What it would have asked or waited for has gone with it.
  screen.rerender(page(true));
  screen.getByText("Try again");
  if (way === "the button") tapClose();
  else act(() => screen.UNSAFE_getByType(Modal).props.onRequestClose());
  expect(onClose).toHaveBeenCalledTimes(1);
});
