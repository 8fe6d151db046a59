import * as SecureStore from "expo-secure-store";

const LONGEST_WAIT = 5000;

/** Caches the values of this run, as the phone's store decrypts a value at each reading. */
const known = new Map<string, Promise<string | null>>();

/** Adds a timeout of five seconds. */
async function inTime<T>(answer: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error("The secure store doesn't answer")), LONGEST_WAIT);
  });
  try {
    return await Promise.race([answer, late]);
  } finally {
    clearTimeout(timer);
  }
}

function read(key: string): Promise<string | null> {
  const answer = SecureStore.getItemAsync(key);
  const value = inTime(answer);
  known.set(key, value);
  // A failed reading is retried. But while one that timed out still runs, calls fail at once instead of waiting again.
  const forget = () => known.get(key) === value && known.delete(key);
  value.catch(() => answer.then(forget, forget));
  return value;
}

function remember(key: string, value: string): void {
  known.set(key, Promise.resolve(value));
}

/** Secrets of the app, encrypted with a key that stays in the phone's key store. */
export const secureStore = {
  getItem: (key: string): string | null => SecureStore.getItem(key),
  getItemAsync: (key: string): Promise<string | null> => known.get(key) ?? read(key),
  setItem(key: string, value: string): void {
    remember(key, value);
    SecureStore.setItem(key, value);
  },
  setItemAsync(key: string, value: string): Promise<void> {
    remember(key, value);
    return inTime(SecureStore.setItemAsync(key, value));
  },
};
