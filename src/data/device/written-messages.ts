import { type WrittenMessages, withDraft } from "@/domain/messages/written";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { createValueStore, type ValueStore } from "@/platform/value-store";

// What is typed lies on the phone from the first letter, under its account, so that no end of the app can lose it.

const NOTHING: WrittenMessages = { drafts: {}, sent: [] };

const stores = new Map<string, ValueStore<WrittenMessages>>();

const keyOf = (owner: string) => `korvane.writtenMessages.${owner}`;

function readStored(owner: string): WrittenMessages {
  try {
    return { ...NOTHING, ...JSON.parse(readDeviceItem(keyOf(owner)) ?? "{}") };
  } catch {
    return NOTHING;
  }
}

/** What a person has written in chats and nobody has yet. */
export function writtenMessagesOf(owner: string): ValueStore<WrittenMessages> {
  const store = stores.get(owner) ?? createValueStore(readStored(owner));
  stores.set(owner, store);
  return store;
}

export function changeWrittenMessages(
  owner: string,
  change: (written: WrittenMessages) => WrittenMessages,
): void {
  const store = writtenMessagesOf(owner);
  const next = change(store.get());
  if (next === store.get()) return;
  const isEmpty = next.sent.length === 0 && Object.keys(next.drafts).length === 0;
  writeDeviceItem(keyOf(owner), isEmpty ? null : JSON.stringify(next));
  store.set(next);
}

export const changeDraft = (owner: string, reader: string, change: (draft: string) => string): void =>
  changeWrittenMessages(owner, (written) => ({
    ...written,
    drafts: withDraft(written, reader, change(written.drafts[reader] ?? "")),
  }));

export const forgetWrittenMessagesOf = (owner: string): void => changeWrittenMessages(owner, () => NOTHING);
