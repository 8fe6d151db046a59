import { requireLocalDataOwner } from "@/data/device/data-owner";
import { enqueueOutbox, type OutboxEntry } from "@/data/device/outbox";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { now } from "@/platform/clock";
import { randomId } from "@/platform/random";
import { serially } from "@/platform/serially";
import { noteArrival, recordOfEntry } from "./arrivals";
import { changesOn } from "./changes";
import { OUTBOX, type OutboxBody, type SendableType } from "./outbox";
import { withIdsReplaced } from "./outbox-order";
import type { OutboxRow, Waiting } from "./outbox-row";
import { requestOf } from "./request-of";
import { sendAndWait } from "./sender";
import {
  isDeviceWriteWaiting,
  readAgainAfter,
  showEntry,
  shownOn,
  takeBackShown,
  waitingEntryOf,
} from "./shown-entries";

/**
 * The road of a write that can wait: on the device where the data live there, else through the queue. It answers with
 * the server's reply, or with the marker of a write that was saved offline; a refusal is thrown.
 *
 *     export const useLogSupplement = () =>
 *       useWrite({ write: (taken: SupplementIntake) => mutateWithOutbox("nutrition.logSupplement", taken) });
 */
export async function mutateWithOutbox<Type extends SendableType>(
  type: Type,
  body: OutboxBody<Type>,
  { onStored }: { onStored?: (entryId: string) => void } = {},
): Promise<unknown> {
  const row = OUTBOX[type] as unknown as OutboxRow<OutboxBody<Type>>;
  if (row.device && isRoadFree()) return carryOutHere(row, body);
  const named = withIdsReplaced(body, waitingEntryOf);
  // The tap shows before the device has stored it, which takes a while on a busy phone.
  let shownId = "";
  const onMade = (made: OutboxEntry) => {
    shownId = made.id;
    showEntry(made);
  };
  const entry = await enqueueOutbox({ type, body: named }, { awaited: true, onMade }).catch((error) => {
    takeBackShown(shownId);
    throw error;
  });
  onStored?.(entry.id);
  return sendAndWait(entry);
}

/**
 * Whether a write may go straight to the records of this device. Whole days that a move brings, and older changes that
 * still wait, would overwrite it: then it takes its turn in the queue.
 */
const isRoadFree = (): boolean => isLocalStorageMode() && !readStorageMove() && !isDeviceWriteWaiting();

/** What is done on this device needs no queue. It shows at once all the same. */
async function carryOutHere<Body>(row: OutboxRow<Body>, body: Body): Promise<unknown> {
  const standIn: Waiting = {
    id: randomId("local"),
    ownerId: requireLocalDataOwner(),
    createdAt: new Date(now()).toISOString(),
  };
  // A total is read, changed and written back in one step. What is named may have been stored only just before.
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
  void readAgainAfter([[row, body]]);
  return answer;
}
