/** Only a browser's page names its language. The phone's screen reader goes by its own settings. */
export const setPageLanguage = (_code: string): void => undefined;
