import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";

/** Where a client's logs, programs, measurements and photos live: on the server, or on this device only. */
export type DataStorageMode = "server" | "local";

export const SERVER_MODE = "server";
export const LOCAL_MODE = "local";

const KEY = "korvane.dataStorageMode";

/** Whether this device keeps the data itself. Read at every call, as the mode can change at any time. */
export const isLocalStorageMode = (): boolean => readDeviceItem(KEY) === LOCAL_MODE;

/** Stores the mode for code outside screens; returns whether it changed. */
export function rememberStorageMode(mode: unknown): boolean {
  if (mode !== LOCAL_MODE && mode !== SERVER_MODE) return false;
  const before = isLocalStorageMode();
  const written = writeDeviceItem(KEY, mode === LOCAL_MODE ? LOCAL_MODE : null);
  return written && before !== (mode === LOCAL_MODE);
}
