/** A browser leaves none. */
export const deleteLeftFiles = (): void => undefined;
