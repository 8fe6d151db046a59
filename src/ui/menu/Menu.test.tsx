import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { Modal } from "react-native";
import { InApp } from "../../../test/InApp";
import { ThemeProvider } from "../theme/ThemeProvider";
import { Menu, type MenuProps } from "./Menu";

jest.useFakeTimers();

const pass = (ms: number) => act(() => void jest.advanceTimersByTime(ms));

function OwnMenu(props: Omit<MenuProps, "open">) {
  const [open, setOpen] = useState(true);
  return <Menu {...props} open={open} onClose={() => setOpen(false)} />;
}

const ran: string[] = [];
const item = (label: string) => ({ label, onPress: () => ran.push(label) });
const items = [item("Copy"), item("Delete"), { label: "Nothing" }, { ...item("Off"), disabled: true }];
beforeEach(() => {
  ran.length = 0;
});

test("an action waits until the menu has gone, and of two quick choices only the last runs", () => {
  render(<OwnMenu items={items} />, { wrapper: ThemeProvider });
  const [copy, remove] = [screen.getByText("Copy"), screen.getByText("Delete")];
  act(() => {
    fireEvent.press(copy);
    fireEvent.press(remove);
  });
  expect(screen.queryByText("Copy")).toBeNull();
  expect(ran).toEqual([]);
  pass(1000);
  expect(ran).toEqual(["Delete"]);
});

test("if the system reports that the menu has closed, the action runs then, and only once", () => {
  render(<Menu open items={items} />, { wrapper: ThemeProvider });
  fireEvent.press(screen.getByText("Copy"));
  act(() => screen.UNSAFE_getByType(Modal).props.onDismiss());
  expect(ran).toEqual(["Copy"]);
  pass(1000);
  expect(ran).toEqual(["Copy"]);
});

test("closing without a choice, or with one that does nothing, runs nothing", () => {
  const onClose = jest.fn();
  render(<Menu open items={items} onClose={onClose} />, { wrapper: ThemeProvider });
  fireEvent(screen.getByTestId("scrim"), "responderRelease", { preventDefault: jest.fn() });
  act(() => screen.UNSAFE_getByType(Modal).props.onRequestClose());
  fireEvent.press(screen.getByText("Nothing"));
  fireEvent.press(screen.getByText("Off"));
  pass(1000);
  expect(onClose).toHaveBeenCalledTimes(3);
  expect(ran).toEqual([]);
});

test("marks the selected item by its value, and none without a selection", () => {
  const states = (selectedValue?: unknown) => {
    const choices = [
      { label: "None" },
      { label: "Zero", value: 0, badge: 0 },
      { label: "One", value: 1, badge: 7 },
    ];
    render(<Menu open items={choices} selectedValue={selectedValue} />, { wrapper: ThemeProvider });
    return screen.getAllByRole("menuitem").map(({ props }) => props.accessibilityState.selected);
  };
  expect(states()).toEqual([false, false, false]);
  expect(states(0)).toEqual([false, true, false]);
  expect(screen.getByText("7")).toBeTruthy();
  expect(screen.queryByText("0")).toBeNull();
});

test("a few letters find a row of a long menu", () => {
  const names = Array.from({ length: 300 }, (_, index) => item(`Client ${index}`));
  render(<OwnMenu items={[...names, item("Zoë Adler")]} searchPlaceholder="Search" />, { wrapper: InApp });
  expect(screen.queryByText("Zoë Adler")).toBeNull();
  fireEvent.changeText(screen.getByLabelText("Search"), " adl");
  fireEvent.press(screen.getByText("Zoë Adler"));
  pass(1000);
  expect(ran).toEqual(["Zoë Adler"]);
});

test("two of one name are told apart by what stands below it, which is searched too", () => {
  const called = (detail: string) => ({ ...item("Mia Berger"), value: detail, detail });
  const items = [called("mia@example.com"), called("berger@example.com")];
  render(<OwnMenu items={items} searchPlaceholder="Search" />, { wrapper: InApp });
  expect(screen.getAllByText("Mia Berger")).toHaveLength(2);
  fireEvent.changeText(screen.getByLabelText("Search"), "berger@");
  expect(screen.getByText("berger@example.com")).toBeTruthy();
  expect(screen.queryByText("mia@example.com")).toBeNull();
});
