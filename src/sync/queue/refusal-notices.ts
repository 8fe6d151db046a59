import { getLocalDataOwner } from "@/data/device/data-owner";
import { failureText } from "@/data/device/failure-text";
import type { OutboxEntry } from "@/data/device/outbox";
import { translateOutsideReact } from "@/i18n/locale";
import type { TextKey } from "@/i18n/translate";
import { now } from "@/platform/clock";
import { notice } from "@/platform/notice";
import type { OutboxRow } from "../changes/outbox-row";
import { isQueued } from "../queued-write-result";

function tell({ ownerId }: OutboxEntry, key: TextKey, description?: string): void {
  if (ownerId !== getLocalDataOwner()) return;
  const text = translateOutsideReact(key);
  // The dependents of a refused write are refused with it: the same `id` makes that one notice.
  notice.error(text, { id: text, ...(description && { description }) });
}

/** On a slow connection, the refusals for one meal come seconds apart. */
const LATELY_MS = 10_000;
const lately = new Map<string, { foods: readonly string[]; areScanned: boolean; at: number }>();

const scanned = new Set<string>();

/** Marks a queued food as scanned, so that the notice of a later refusal can say so. */
export function noteScanned(answer: unknown): void {
  if (isQueued(answer)) scanned.add(answer.outboxEntryId);
}

/**
 * Reports which foods weren't logged, and why. Each is refused separately; those with the same reason share a notice.
 */
export function tellFoodsRefused(names: readonly string[], reason: unknown, isScan = false): void {
  const why = failureText(reason, "");
  const id = `foods refused: ${why}`;
  for (const [other, { at }] of lately) if (now() - at >= LATELY_MS) lately.delete(other);
  const before = lately.get(id);
  const foods = [...new Set([...(before?.foods ?? []), ...names.filter(Boolean)])];
  const areScanned = isScan && before?.areScanned !== false;
  lately.set(id, { foods, areScanned, at: now() });
  const several = areScanned ? "app.searchSheet.scan.logError" : "app.searchSheet.logFoodsError";
  notice.error(translateOutsideReact(foods.length > 1 ? several : "app.searchSheet.logError"), {
    id,
    description: [foods.join(" · "), why].filter(Boolean).join("\n"),
  });
}

/** Reports what was rolled back, and why, after it had counted as saved. */
export function tellRefusal(
  entry: OutboxEntry,
  { refusal, foodOf }: OutboxRow<unknown>,
  reason: unknown,
): void {
  const food = foodOf?.(entry.body);
  if (food && entry.ownerId === getLocalDataOwner()) tellFoodsRefused([food], reason, scanned.has(entry.id));
  else tell(entry, typeof refusal === "function" ? refusal(entry.body) : refusal, failureText(reason, ""));
}

export const tellPhotoStays = (entry: OutboxEntry): void => tell(entry, "offline.photoStays");
