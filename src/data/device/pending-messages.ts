import { type PendingMessages, withDraft } from "@/domain/messages/pending";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { createValueStore, type ValueStore } from "@/platform/value-store";

// Chat drafts, from the first letter, and messages that haven't arrived are stored per account, so that they survive the
// end of the app.

const NOTHING: PendingMessages = { drafts: {}, sent: [] };

const stores = new Map<string, ValueStore<PendingMessages>>();

const keyOf = (owner: string) => `korvane.writtenMessages.${owner}`;

function readStored(owner: string): PendingMessages {
  try {
    return { ...NOTHING, ...JSON.parse(readDeviceItem(keyOf(owner)) ?? "{}") };
  } catch {
    return NOTHING;
  }
}

export function pendingMessagesOf(owner: string): ValueStore<PendingMessages> {
  const store = stores.get(owner) ?? createValueStore(readStored(owner));
  stores.set(owner, store);
  return store;
}

export function changePendingMessages(
  owner: string,
  change: (written: PendingMessages) => PendingMessages,
): void {
  const store = pendingMessagesOf(owner);
  const next = change(store.get());
  if (next === store.get()) return;
  const isEmpty = next.sent.length === 0 && Object.keys(next.drafts).length === 0;
  writeDeviceItem(keyOf(owner), isEmpty ? null : JSON.stringify(next));
  store.set(next);
}

export const changeDraft = (owner: string, reader: string, change: (draft: string) => string): void =>
  changePendingMessages(owner, (written) => ({
    ...written,
    drafts: withDraft(written, reader, change(written.drafts[reader] ?? "")),
  }));

export const forgetPendingMessagesOf = (owner: string): void => changePendingMessages(owner, () => NOTHING);
