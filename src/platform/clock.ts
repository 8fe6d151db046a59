/** The one source of the current time. Tests set it with jest's fake timers. */
export const now = (): number => Date.now();

/** The time as records keep it. */
export const isoNow = (): string => new Date(now()).toISOString();
