/** Whether something failed because the phone has no room left: in SQLite's words, or in Android's. */
export const isPhoneFull = (error: unknown): boolean => /disk is full|ENOSPC/.test(String(error));
