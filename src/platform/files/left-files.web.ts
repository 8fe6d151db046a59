/** A browser leaves none. */
export const deleteLeftFiles = (): void => undefined;
export const deletePictureCopies = (_needed?: string): void => undefined;
