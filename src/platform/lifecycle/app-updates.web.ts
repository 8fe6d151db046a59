// A page is as new as its server.
export const updatesEnabled = (): boolean => false;
export const downloadUpdate = async (): Promise<boolean> => false;
export const applyUpdate = async (): Promise<void> => undefined;
