/** Whether an error means that the disk is full, in the wording of SQLite or Android. */
export const isDiskFull = (error: unknown): boolean =>
  /disk is full|No space left/.test(String(error)) || (error instanceof Error && isDiskFull(error.cause));

/** Ignores a full disk, for writes that a later start repeats: it mustn't keep anybody from signing in. */
export function ignoreFullDisk(error: unknown): void {
  if (!isDiskFull(error)) throw error;
}
