import { getLocalDataOwner, requireLocalDataOwner } from "./data-owner";
import {
  type Collection,
  type DeviceRecord,
  getRecord,
  listEntries,
  listRecords,
  putRecord,
  putRecords,
  removeRecord,
  removeRecords,
} from "./records";

/** Binds a long job to the signed-in account: once that changes, each further step throws. */
export function ownedJob() {
  const owner = requireLocalDataOwner();
  const check = () => {
    if (getLocalDataOwner() !== owner) throw new Error("Another account has signed in meanwhile");
  };
  const whileOwner =
    <Args extends unknown[], Answer>(work: (...args: Args) => Promise<Answer>) =>
    (...args: Args): Promise<Answer> => {
      check();
      return work(...args);
    };
  return {
    owner,
    check,
    /** Binds each request to the account: it is sent for no other. */
    options: { owner },
    get: async <Item>(collection: Collection, id: string): Promise<Item | null> =>
      whileOwner(getRecord<Item>)(collection, id),
    put: async <Item>(collection: Collection, id: string, record: Item): Promise<Item> =>
      whileOwner(putRecord<Item>)(collection, id, record),
    list: async <Item>(collection: Collection): Promise<Item[]> => whileOwner(listRecords<Item>)(collection),
    entries: async <Item = DeviceRecord>(collection: Collection): Promise<[string, Item][]> =>
      whileOwner(listEntries<Item>)(collection),
    putAll: async (collection: Collection, entries: readonly [string, unknown][]): Promise<void> =>
      whileOwner(putRecords)(collection, entries),
    removeAll: async (collection: Collection, ids: readonly string[]): Promise<void> =>
      whileOwner(removeRecords)(collection, ids),
    remove: async (collection: Collection, id: string): Promise<void> =>
      whileOwner(removeRecord)(collection, id),
  };
}

export type OwnedJob = ReturnType<typeof ownedJob>;
