/** Only a browser has other tabs that use the same storage. */
export const onStoredByOtherTab = (_key: string, _listener: () => void) => (): void => undefined;
