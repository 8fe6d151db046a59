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

/**
 * The key of a small item that each account has for itself. Earlier versions had one place for all accounts, with the
 * owner's id beside it: what stands there moves to its owner, whoever is signed in.
 */
export function ownItemKey(name: string): string {
  const former = readDeviceItem(`${name}Owner`);
  if (former) {
    const place = `${name}.${former}`;
    const isSafe = readDeviceItem(place) !== null || writeDeviceItem(place, readDeviceItem(name));
    if (isSafe) for (const key of [`${name}Owner`, name]) writeDeviceItem(key, null);
  }
  return `${name}.${getLocalDataOwner()}`;
}

/** Removes the small items of an account: their keys end with its id. */
export function forgetItemsOf(owner: string): void {
  for (const key of deviceStorage.keys()) if (key.endsWith(`.${owner}`)) writeDeviceItem(key, null);
}
