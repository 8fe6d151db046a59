import * as SecureStore from "expo-secure-store";

/** Secrets of the app, encrypted with a key that stays in the phone's key store. */
export const secureStore = {
  getItem: (key: string): string | null => SecureStore.getItem(key),
  getItemAsync: (key: string): Promise<string | null> => SecureStore.getItemAsync(key),
  setItem: (key: string, value: string): void => SecureStore.setItem(key, value),
  setItemAsync: (key: string, value: string): Promise<void> => SecureStore.setItemAsync(key, value),
};
