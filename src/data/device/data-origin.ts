import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { createValueStore, type ValueStore } from "@/platform/value-store";
import { getLocalDataOwner } from "./data-owner";
import { forgetLoss, hasLost } from "./lost-data";
import { readOriginMark, requireFiles, writeOriginMark } from "./records";

// How a client's data came to this phone. Only a phone with all of the data may replace the server's copy; the data of
// any other are merged into it.

/**
 * - "whole": a move brought them, they began here, or the server's copy has completed them. What is missing, their
 *   owner has deleted.
 * - "partial": they came from a backup, a damaged file has cost something, or nobody has noted where they came from.
 * - "elsewhere": they didn't come. The phone is new, was cleared, or is a second one.
 */
export type DataOrigin = "whole" | "partial" | "elsewhere";

const KEEPER = "korvane.keepsDataOf.";
const SEEN = "korvane.dataElsewhereSeen.";

/** Notes whether an account's data live on this phone, whatever other phones of theirs do with the account. */
export const noteDataHolder = (owner: string, keeps: boolean): void =>
  void writeDeviceItem(KEEPER + owner, keeps ? "1" : null);

export const isDataHolder = (owner: string | null | undefined): boolean =>
  Boolean(owner) && readDeviceItem(KEEPER + owner) !== null;

const known = createValueStore<{ owner: string; origin: DataOrigin } | null>(null);

/** What was read or noted last, for screens. */
export const knownOrigin: Pick<
  ValueStore<{ owner: string; origin: DataOrigin } | null>,
  "get" | "useValue"
> = known;

function tell(owner: string, origin: DataOrigin): DataOrigin {
  const before = known.get();
  if (before?.owner !== owner || before.origin !== origin) known.set({ owner, origin });
  return origin;
}

export async function readOrigin(owner: string): Promise<DataOrigin> {
  const mark = (await readOriginMark(owner)) as DataOrigin | null;
  // Older versions noted only that something is kept here.
  const origin = mark ?? (isDataHolder(owner) ? "partial" : "elsewhere");
  return tell(owner, origin === "whole" && hasLost(owner) ? "partial" : origin);
}

export async function noteOrigin(owner: string, origin: DataOrigin): Promise<void> {
  if ((await readOriginMark(owner)) !== origin) {
    await writeOriginMark(owner, origin);
    writeDeviceItem(SEEN + owner, null);
  }
  if (origin === "whole") forgetLoss(owner);
  tell(owner, origin);
}

/**
 * Whether the client has dismissed the notice that their data are elsewhere. It shows again after the next change of
 * origin.
 */
export const hasSeenElsewhere = (owner: string): boolean => readDeviceItem(SEEN + owner) !== null;
export const noteSeenElsewhere = (owner: string): void => void writeDeviceItem(SEEN + owner, "1");

/**
 * The signed-in client's data begin on this phone. If a full disk prevents storing that, later logs are merged into the
 * server's copy instead of replacing it.
 */
export async function noteBeginningHere(): Promise<void> {
  await requireFiles();
  const owner = getLocalDataOwner();
  if (owner) await noteOrigin(owner, "whole").catch(() => undefined);
}

/** The server says that the data live on a phone. If this one knows nothing of them, it is another phone. */
export async function becomeDataHolder(owner: string): Promise<void> {
  if (!isDataHolder(owner) && (await readOriginMark(owner)) === null) await noteOrigin(owner, "elsewhere");
  noteDataHolder(owner, true);
}
