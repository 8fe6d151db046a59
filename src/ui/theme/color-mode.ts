import { Uniwind } from "uniwind";
import { appStart } from "@/platform/lifecycle/app-start";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";

export type ColorMode = "light" | "dark" | "system";

const KEY = "korvane.colorMode";
const MODES: readonly ColorMode[] = ["light", "dark", "system"];

export const isColorMode = (value: unknown): value is ColorMode => MODES.some((mode) => mode === value);

export function savedColorMode(): ColorMode {
  const saved = readDeviceItem(KEY);
  return isColorMode(saved) ? saved : "system";
}

export const saveColorMode = (mode: ColorMode) => writeDeviceItem(KEY, mode);

/** Applies the mode to all style classes, and to Android's splash screen at the next start. */
export function applyColorMode(mode: ColorMode): void {
  appStart?.setNightMode(mode);
  Uniwind.setTheme(mode);
  // The first call returns the choice to the phone. Only then can the phone's own scheme be read, by the second call.
  if (mode === "system") Uniwind.setTheme(mode);
}
