import Storage from "expo-sqlite/kv-store";
import type { SmallStorage } from "./small-storage";

export const deviceBackend: SmallStorage = {
  getItem: (key) => Storage.getItemSync(key),
  setItem: (key, value) => Storage.setItemSync(key, value),
  removeItem: (key) => void Storage.removeItemSync(key),
  keys: () => Storage.getAllKeysSync(),
};

const run = new Map<string, string>();

export const runBackend: SmallStorage = {
  getItem: (key) => run.get(key) ?? null,
  setItem: (key, value) => void run.set(key, value),
  removeItem: (key) => void run.delete(key),
  keys: () => [...run.keys()],
};
