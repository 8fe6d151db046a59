// expo-secure-store for tests: the phone's key store, in memory.
const items = new Map<string, string>();

export const getItem = (key: string): string | null => items.get(key) ?? null;
export const setItem = (key: string, value: string): void => void items.set(key, value);
export const getItemAsync = async (key: string): Promise<string | null> => getItem(key);
export const setItemAsync = async (key: string, value: string): Promise<void> => setItem(key, value);
export const deleteItemAsync = async (key: string): Promise<void> => void items.delete(key);
