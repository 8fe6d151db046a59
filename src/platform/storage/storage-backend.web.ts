import type { SmallStorage } from "./small-storage";

// Accessed at every call: if the browser blocks its storage, the calls throw, and not the import.
const over = (storage: () => Storage): SmallStorage => ({
  getItem: (key) => storage().getItem(key),
  setItem: (key, value) => storage().setItem(key, value),
  removeItem: (key) => storage().removeItem(key),
  keys: () => Object.keys(storage()),
});

export const deviceBackend = over(() => window.localStorage);
export const runBackend = over(() => window.sessionStorage);
