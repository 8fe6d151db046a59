import { enqueueOutbox } from "@/data/device/outbox";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { OUTBOX, type OutboxBody, type SendableType } from "./outbox";
import type { OutboxRow } from "./outbox-row";
import { readAgain, sendAndWait } from "./sender";

/**
 * The road of a write that can wait: on the device where the data live there, else through the queue. It answers with
 * the server's reply, or with the marker of a write that was saved offline; a refusal is thrown.
 */
export async function mutateWithOutbox<Type extends SendableType>(
  type: Type,
  body: OutboxBody<Type>,
  { onStored }: { onStored?: (entryId: string) => void } = {},
): Promise<unknown> {
  const row = OUTBOX[type] as unknown as OutboxRow<OutboxBody<Type>>;
  if (row.device && isLocalStorageMode()) {
    const answer = await row.device(body);
    void readAgain(row, body);
    return answer;
  }
  const entry = await enqueueOutbox({ type, body }, { awaited: true });
  onStored?.(entry.id);
  return sendAndWait(entry);
}
