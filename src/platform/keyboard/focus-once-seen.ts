/** A phone can focus a field that isn't visible yet. */
export const focusOnceSeen = (_element: unknown): void => undefined;
