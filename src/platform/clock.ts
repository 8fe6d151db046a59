/** The one source of the current time. Tests set it with jest's fake timers. */
export const now = (): number => Date.now();
