/** Whether something failed because the phone has no room left: in SQLite's words, or in Android's. */
export const isPhoneFull = (error: unknown): boolean =>
  /disk is full|ENOSPC/.test(String(error)) || (error instanceof Error && isPhoneFull(error.cause));

/** For what a later start can make up for: nobody is kept out because the phone has no room for it now. */
export function unlessFull(error: unknown): void {
  if (!isPhoneFull(error)) throw error;
}
