import { translateOutsideReact } from "@/i18n/locale";
import { deviceStorage, readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { PlainError } from "./plain-error";

const KEY = "korvane.localDataOwner";

/** The account whose data the device hands out, or null while nobody is signed in. Asked anew at every call. */
export const getLocalDataOwner = (): string | null => readDeviceItem(KEY) || null;

export const writeLocalDataOwner = (owner: string | null): void => void writeDeviceItem(KEY, owner);

/** The owner, or the error that every write without one fails with. */
export function requireLocalDataOwner(): string {
  const owner = getLocalDataOwner();
  if (!owner) throw new PlainError(translateOutsideReact("app.more.dataStorage.nobodySignedIn"));
  return owner;
}

/** The key of a small item that each account has for itself. */
export const ownItemKey = (name: string): string => `${name}.${getLocalDataOwner()}`;

/** Removes the small items of an account: their keys end with its id. */
export function forgetItemsOf(owner: string): void {
  for (const key of deviceStorage.keys()) if (key.endsWith(`.${owner}`)) writeDeviceItem(key, null);
}
