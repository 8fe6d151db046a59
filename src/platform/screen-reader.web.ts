/** A browser's screen reader goes by the focus. */
export const readFrom = (_element: unknown): void => undefined;
