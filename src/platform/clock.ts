/** The one source of the current time. Tests set it with jest's fake timers. */
export const now = (): number => Date.now();

/**
 * A date with this time of day, to be shown or chosen. It is in this year, on a day without a clock change: if a
 * country has changed its time zone since, Hermes applies today's rules to a former year, and Android those of that
 * year.
 */
export const timeOfDay = (hours: number, minutes = 0): Date =>
  new Date(new Date(now()).getFullYear(), 0, 15, hours, minutes);

/** The time as records keep it. */
export const isoNow = (): string => new Date(now()).toISOString();
