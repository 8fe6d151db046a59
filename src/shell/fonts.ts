/** Whether texts can be drawn. On the phone the faces are built into the app (`expo-font` in app.json). */
export const useAppFonts = (): boolean => true;
