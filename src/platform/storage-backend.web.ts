import type { SmallStorage } from "./small-storage";

// Asked anew at every call: a browser may refuse its storage, and then every call throws, not the import.
const over = (storage: () => Storage): SmallStorage => ({
  getItem: (key) => storage().getItem(key),
  setItem: (key, value) => storage().setItem(key, value),
  removeItem: (key) => storage().removeItem(key),
  keys: () => Object.keys(storage()),
});

export const deviceBackend = over(() => window.localStorage);
export const runBackend = over(() => window.sessionStorage);
