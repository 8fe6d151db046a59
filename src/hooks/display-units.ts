import { useSyncExternalStore } from "react";
import { type UnitSystem, unitSystemFrom } from "@/domain/day/units";
import { emitAppEvent, onAppEvent } from "@/platform/events";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";

export const DISPLAY_UNITS_STORAGE_KEY = "korvane.displayUnits";
const CHANGED = "korvane:display-units";

export const readDisplayUnits = (): UnitSystem => unitSystemFrom(readDeviceItem(DISPLAY_UNITS_STORAGE_KEY));

/** The choice belongs to the device: every account on it shares it. */
export function writeDisplayUnits(units: unknown): void {
  writeDeviceItem(DISPLAY_UNITS_STORAGE_KEY, unitSystemFrom(units));
  emitAppEvent(CHANGED);
}

const subscribe = (listener: () => void) => onAppEvent(CHANGED, listener);

export const useDisplayUnits = (): UnitSystem => useSyncExternalStore(subscribe, readDisplayUnits);
