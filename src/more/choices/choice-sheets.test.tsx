import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { type ComponentType, useState } from "react";
import { readDisplayUnits } from "@/hooks/display-units";
import { translate } from "@/i18n/translate";
import { writeDeviceItem } from "@/platform/storage/device-storage";
import { savedColorMode } from "@/ui/theme/color-mode";
import { InApp } from "../../../test/InApp";
import { AppearanceSheet } from "./AppearanceSheet";
import { LanguageSheet } from "./LanguageSheet";
import { UnitsSheet } from "./UnitsSheet";

jest.useFakeTimers();
beforeEach(() => {
  for (const key of ["korvane.locale", "korvane.colorMode", "korvane.displayUnits"])
    writeDeviceItem(key, null);
});

type ChoiceSheet = ComponentType<{ open: boolean; onClose?: () => void }>;

/** A host that keeps the sheet mounted and opens it again on demand. */
function show(Sheet: ChoiceSheet) {
  let reopen: () => void = () => undefined;
  function Host() {
    const [open, setOpen] = useState(true);
    reopen = () => setOpen(true);
    return <Sheet open={open} onClose={() => setOpen(false)} />;
  }
  render(
    <InApp>
      <Host />
    </InApp>,
  );
  return { reopen: () => act(() => reopen()) };
}
const choose = (name: RegExp) => {
  fireEvent.press(screen.getByRole("radio", { name }));
  act(() => void jest.advanceTimersByTime(1000));
};
const chosen = () => screen.getByRole("radio", { selected: true });

test.each<[string, ChoiceSheet, RegExp, () => string, string]>([
  ["units", UnitsSheet, /Imperial/, readDisplayUnits, "imperial"],
  ["appearance", AppearanceSheet, /Dark/, savedColorMode, "dark"],
])(
  "the choice of %s is kept, closes the sheet and is marked when it opens again",
  (_name, Sheet, name, saved, id) => {
    const { reopen } = show(Sheet);
    choose(name);
    expect(saved()).toBe(id);
    expect(screen.queryByRole("radio")).toBeNull();
    reopen();
    expect(chosen()).toBe(screen.getByRole("radio", { name }));
  },
);

test("a language with another reading direction offers a restart; any other applies at once", () => {
  const { reopen } = show(LanguageSheet);
  choose(/Deutsch/);
  expect(screen.queryByRole("button")).toBeNull();
  reopen();
  expect(screen.getByText("Sprache")).toBeTruthy();

  choose(/العربية/);
  expect(screen.queryByRole("radio")).toBeNull();
  fireEvent.press(screen.getByRole("button", { name: translate("ar", "mobile.restartLater") }));
  act(() => void jest.advanceTimersByTime(1000));
  expect(screen.queryByRole("button")).toBeNull();

  reopen();
  choose(/English/);
  expect(screen.queryByRole("button")).toBeNull();
});
