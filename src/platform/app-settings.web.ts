export const canOpenAppSettings = false;

/** A page can't open the browser's settings. */
export const openAppSettings = (): void => undefined;
