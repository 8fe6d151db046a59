import { getLocalDataOwner } from "@/data/device/data-owner";
import type { OutboxEntry } from "@/data/device/outbox";
import { translateOutsideReact } from "@/i18n/locale";
import type { TextKey } from "@/i18n/translate";
import { notice } from "@/platform/notice";
import { failureText } from "../failure-text";
import type { OutboxRow } from "./outbox-row";

function tell({ ownerId }: OutboxEntry, key: TextKey, description?: string): void {
  if (ownerId !== getLocalDataOwner()) return;
  const text = translateOutsideReact(key);
  // Whatever hangs on a refused write is refused with it: that is one piece of news.
  notice.error(text, { id: text, ...(description && { description }) });
}

/** Says what was taken back, and why, to somebody who was told that it is saved. */
export function tellRefusal(entry: OutboxEntry, { refusal }: OutboxRow<unknown>, reason: unknown): void {
  tell(entry, typeof refusal === "function" ? refusal(entry.body) : refusal, failureText(reason, ""));
}

export const tellPhotoStays = (entry: OutboxEntry): void => tell(entry, "offline.photoStays");
