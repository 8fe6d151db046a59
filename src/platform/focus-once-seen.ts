/** A phone gives a field its focus wherever that is. */
export const focusOnceSeen = (_element: unknown): void => undefined;
