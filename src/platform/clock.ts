/** The one source of the current time. Tests set it with jest's fake timers. */
export const now = (): number => Date.now();

/**
 * A time of day as a moment, to be shown or chosen. It lies in this year, on a day on which no clock changes: where a
 * country has changed its time since, Hermes reckons a former year as it is now, and Android as it was.
 */
export const timeOfDay = (hours: number, minutes = 0): Date =>
  new Date(new Date(now()).getFullYear(), 0, 15, hours, minutes);

/** The time as records keep it. */
export const isoNow = (): string => new Date(now()).toISOString();
