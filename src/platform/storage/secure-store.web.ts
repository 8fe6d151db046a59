/** A page has no place for secrets: the browser itself keeps the session cookie, out of reach of scripts. */
export const secureStore = {
  getItem: (_key: string): string | null => null,
  getItemAsync: async (_key: string): Promise<string | null> => null,
  setItem: (_key: string, _value: string): void => undefined,
  setItemAsync: async (_key: string, _value: string): Promise<void> => undefined,
};
