/** Whether an error means that the disk is full, in the wording of SQLite or Android. */
export const isPhoneFull = (error: unknown): boolean =>
  /disk is full|ENOSPC/.test(String(error)) || (error instanceof Error && isPhoneFull(error.cause));

/** Ignores a full disk, for writes that a later start repeats: it mustn't keep anybody from signing in. */
export function ignoreFullDisk(error: unknown): void {
  if (!isPhoneFull(error)) throw error;
}
