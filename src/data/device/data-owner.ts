import { translateOutsideReact } from "@/i18n/locale";
import { deviceStorage, readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { PlainError } from "./plain-error";

const KEY = "korvane.localDataOwner";

/**
 * The account whose data the device gives access to; null while nobody is signed in. Read at every call, as it may
 * change.
 */
export const getLocalDataOwner = (): string | null => readDeviceItem(KEY) || null;

export const writeLocalDataOwner = (owner: string | null): void => void writeDeviceItem(KEY, owner);

/** The owner; throws if nobody is signed in, as every write does then. */
export function requireLocalDataOwner(): string {
  const owner = getLocalDataOwner();
  if (!owner) throw new PlainError(translateOutsideReact("app.more.dataStorage.nobodySignedIn"));
  return owner;
}

/** The storage key of a small per-account item. */
export const ownItemKey = (name: string): string => `${name}.${getLocalDataOwner()}`;

/** Removes the small items of an account: their keys end with its id. */
export function forgetItemsOf(owner: string): void {
  for (const key of deviceStorage.keys()) if (key.endsWith(`.${owner}`)) writeDeviceItem(key, null);
}
