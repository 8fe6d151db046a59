// On the phone the fonts are built into the app (`expo-font` in app.json).
export const loadFonts = (): void => undefined;

/** Whether texts can be drawn. */
export const useAppFonts = (): boolean => true;
