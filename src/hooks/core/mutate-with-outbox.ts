import { getLocalDataOwner, requireLocalDataOwner } from "@/data/device/data-owner";
import {
  enqueueTogether,
  type NewEntry,
  type OutboxEntry,
  removeOutbox,
  rewriteOutbox,
} from "@/data/device/outbox";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { isoNow } from "@/platform/clock";
import { randomId } from "@/platform/random";
import { serially } from "@/platform/serially";
import { noteArrival, recordOfEntry } from "./arrivals";
import { changesOn } from "./changes";
import { withIdsReplaced } from "./entry-links";
import { countAmongWaiting, savedHere } from "./first-tries";
import { OUTBOX, type OutboxBody, type SendableType } from "./outbox";
import { whileHeldBack } from "./outbox-order";
import type { OutboxRow } from "./outbox-row";
import { tellRefusal } from "./refusals";
import { letGo } from "./removals";
import { requestOf } from "./request-of";
import { sendAndWait } from "./sender";
import {
  changeShown,
  isDeviceWriteWaiting,
  isDoneHere,
  readAgainAfter,
  rowOf,
  showEntry,
  shownOn,
  takeBackShown,
  waitingEntryOf,
} from "./shown-entries";

export interface WaitingWriteOptions {
  /** The id that its entry gets in the queue, for someone who has noted it beforehand. */
  entryId?: string;
  /** Hears the entry's id as soon as it is stored. */
  onStored?: (entryId: string) => void;
}

/**
 * Carries out a write that can wait: on the phone for those who keep their data there, else through the queue. It answers
 * with the server's reply, or with the marker of a write that was saved offline; a refusal is thrown.
 *
 *     export const useLogSupplement = () =>
 *       useWrite({ write: (taken: SupplementIntake) => mutateWithOutbox("nutrition.logSupplement", taken) });
 */
export async function mutateWithOutbox<Type extends SendableType>(
  type: Type,
  body: OutboxBody<Type>,
  { entryId, onStored }: WaitingWriteOptions = {},
): Promise<unknown> {
  const row = OUTBOX[type] as unknown as OutboxRow<OutboxBody<Type>>;
  if (row.device && isRoadFree()) return carryOutHere(type, body);
  const [entry] = await storeAndShow([{ id: entryId, type, body }]);
  if (!entry) return null;
  onStored?.(entry.id);
  return sendAndWait(entry);
}

/**
 * The same for a write of which something is still being found out. It is stored and shows at once, and is sent when `whole`
 * gives all of it; should the app be closed before, it goes as it is. If `whole` fails, it is taken back.
 */
export async function mutateOnceWhole<Type extends SendableType>(
  type: Type,
  body: OutboxBody<Type>,
  whole: Promise<OutboxBody<Type>>,
  id = randomId("outbox"),
): Promise<unknown> {
  // It may fail while the device is still storing.
  whole.catch(() => undefined);
  const entry = await whileHeldBack(id, async () => {
    const [stored] = await storeAndShow([{ id, type, body }]);
    const completed = await whole.catch(async (error) => {
      await letGo(id);
      throw error;
    });
    const next = { ...stored, body: completed } as OutboxEntry;
    // On a full phone it goes as it was stored.
    await rewriteOutbox([next]).then(
      () => changeShown(next),
      () => undefined,
    );
    return next;
  });
  if (entry.ownerId === getLocalDataOwner()) return sendAndWait(entry);
  await countAmongWaiting(id);
  return savedHere(id);
}

/** Writes show before the device has stored them, which takes a while on a busy phone. */
async function storeAndShow(writes: readonly NewEntry[]): Promise<OutboxEntry[]> {
  const shown: string[] = [];
  const onMade = (made: OutboxEntry) => {
    shown.push(made.id);
    showEntry(made);
  };
  const named = writes.map((write) => ({ ...write, body: withIdsReplaced(write.body, waitingEntryOf) }));
  return enqueueTogether(named, { awaited: true, onMade }).catch((error) => {
    for (const id of shown) takeBackShown(id);
    throw error;
  });
}

/** A write, with the id by which the others of its change can name it, and those of the parts that it comes after. */
export type PartOfChange = {
  [Type in SendableType]: { id?: string; type: Type; body: OutboxBody<Type>; after?: readonly string[] };
}[SendableType];

/**
 * A change in several parts that only make sense together, those first that others name. They are stored in one step,
 * since the app may be closed at any moment. Each answers as if it were sent alone. If one is refused, that is thrown, and
 * the parts that need it are dropped.
 */
export async function mutateTogether(parts: readonly PartOfChange[]): Promise<unknown[]> {
  const entries = await storeAndShow(parts);
  const outcomes = await Promise.allSettled(entries.map(sendAndWait));
  const done = entries.filter((_, index) => outcomes[index]?.status === "fulfilled");
  const isStoredHere = done.some(isDoneHere);
  const deletions = done.filter((entry) => rowOf(entry)?.deletes).map(({ id }) => id);
  for (const [index, outcome] of outcomes.entries()) {
    if (outcome.status === "fulfilled") continue;
    const entry = entries[index];
    const row = entry && rowOf(entry);
    // What this phone has carried out by itself stays, and so does what was deleted before: only the rest has failed.
    const staysDone = isStoredHere || entry?.after?.some((id) => deletions.includes(id));
    if (!staysDone || !row) throw outcome.reason;
    // Whoever made the change says first that the rest is saved: a notice takes the place of the one before.
    setTimeout(() => tellRefusal(entry, row, outcome.reason));
  }
  return outcomes.map((outcome) => (outcome.status === "fulfilled" ? outcome.value : null));
}

/**
 * Whether a write may go straight to the records of this device. Whole days that a move brings, and older changes that
 * still wait, would overwrite it: then it takes its turn in the queue.
 */
const isRoadFree = (): boolean => isLocalStorageMode() && !readStorageMove() && !isDeviceWriteWaiting();

/** What is done on this device needs no queue. It shows at once all the same. */
async function carryOutHere<Type extends SendableType>(type: Type, body: OutboxBody<Type>): Promise<unknown> {
  const row = OUTBOX[type] as unknown as OutboxRow<OutboxBody<Type>>;
  const standIn: OutboxEntry = {
    id: randomId("local"),
    ownerId: requireLocalDataOwner(),
    type,
    body,
    createdAt: isoNow(),
  };
  // A total is read, changed and written back in one step. A record that the body names may have been stored only just
  // before, so its id is looked up here.
  const job = () =>
    serially("written here", async () => {
      const send = await requestOf(row, withIdsReplaced(body, recordOfEntry), {});
      const answer = await send();
      const storedId = row.createdId?.(answer);
      if (storedId) noteArrival(storedId, standIn.id);
      return answer;
    });
  const cache = shownOn();
  if (!cache) return job();
  const answer = await changesOn(cache).during(
    (editor) => row.patch?.(editor, body, standIn),
    job,
    (editor, saved) => row.saved?.(editor, saved, body, standIn),
  );
  // It never stood in the queue, but the saved copy of what shows lacks it as well.
  await removeOutbox(standIn.id, { serverId: row.createdId?.(answer as never), arrived: standIn }).catch(
    () => undefined,
  );
  void readAgainAfter([standIn]);
  return answer;
}
