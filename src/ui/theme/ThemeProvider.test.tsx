import { act, renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { Appearance } from "react-native";
import { Uniwind } from "uniwind";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { StaffSurface, useIsStaffSurface, useStaffPalette } from "./StaffSurface";
import { ThemeProvider, useAppTheme } from "./ThemeProvider";

const mockNavigationBar = jest.fn();
jest.mock("@/platform/screen/navigation-bar", () => ({
  colorNavigationBar: (isDark: boolean) => mockNavigationBar(isDark),
}));

const KEY = "korvane.colorMode";
const theme = () => renderHook(useAppTheme, { wrapper: ThemeProvider }).result;

afterEach(() => {
  jest.restoreAllMocks();
  writeDeviceItem(KEY, null);
  Uniwind.setTheme("light");
});

test("the saved mode holds from the start; an unknown one counts as the phone's", () => {
  writeDeviceItem(KEY, "dark");
  expect(theme().current).toMatchObject({ mode: "dark", isDark: true });
  writeDeviceItem(KEY, "sepia");
  expect(theme().current.mode).toBe("system");
});

test("a chosen mode is saved and changes everything; any other word changes nothing", () => {
  const result = theme();
  act(() => result.current.setMode("dark"));
  expect(result.current.isDark).toBe(true);
  expect(Uniwind.currentTheme).toBe("dark");
  expect(mockNavigationBar).toHaveBeenLastCalledWith(true);
  // @ts-expect-error not a mode
  act(() => result.current.setMode("sepia"));
  expect([result.current.mode, readDeviceItem(KEY)]).toEqual(["dark", "dark"]);
});

test("back to the phone's scheme, which is dark", () => {
  writeDeviceItem(KEY, "light");
  const result = theme();
  jest.spyOn(Appearance, "getColorScheme").mockReturnValue("dark");
  act(() => result.current.setMode("system"));
  expect(result.current.isDark).toBe(true);
  expect(mockNavigationBar).toHaveBeenLastCalledWith(true);
});

test("the accent reaches classes and palette, the preview beats it, and taken away it leaves no trace", () => {
  const update = jest.spyOn(Uniwind, "updateCSSVariables");
  const lastBrand = () => update.mock.lastCall?.[1]["--t-brand"];
  const result = theme();
  expect(update).not.toHaveBeenCalled();
  act(() => result.current.setAccentOverride("#1e88e5"));
  act(() => result.current.setAccentPreview("#ffd400"));
  expect(result.current.palette).toMatchObject({ primary: "#ffd400", selected: "#FBE9EA" });
  act(() => result.current.setAccentPreview(null));
  expect([result.current.palette.primary, lastBrand()]).toEqual(["#1e88e5", "30 136 229"]);
  act(() => result.current.setAccentOverride(null));
  expect([result.current.palette.primary, lastBrand()]).toEqual(["#D83036", "216 48 54"]);
});

test("without a provider there is no theme", () => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  expect(() => renderHook(useAppTheme)).toThrow("useAppTheme must be used within ThemeProvider");
});

test("the staff surface is known below it alone", () => {
  const staff = ({ children }: { children: ReactNode }) => (
    <ThemeProvider>
      <StaffSurface>{children}</StaffSurface>
    </ThemeProvider>
  );
  expect(renderHook(useIsStaffSurface, { wrapper: staff }).result.current).toBe(true);
  expect(renderHook(useIsStaffSurface).result.current).toBe(false);
  expect(renderHook(useStaffPalette, { wrapper: staff }).result.current["primary-text"]).toBe("#D83036");
});
