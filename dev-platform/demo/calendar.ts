// The demo data always end today, so the app looks lived in whenever it is started.
const DAY = 86_400_000;
const now = new Date();

/** Noon of the day so many days before today; negative for days to come. */
export const dateBefore = (days: number): Date =>
  new Date(now.getFullYear(), now.getMonth(), now.getDate() - days, 12);

export const dayBefore = (days: number): string => {
  const date = dateBefore(days);
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()]
    .map((part) => String(part).padStart(2, "0"))
    .join("-");
};

/** A moment on that day, as the server stores moments. */
export const momentBefore = (days: number, hour: number, minute = 0): string => {
  const date = dateBefore(days);
  date.setHours(hour, minute);
  return date.toISOString();
};

/** The same for past events: never later than now, however early in the day it is. */
export const doneBefore = (days: number, hour: number, minute = 0): string =>
  new Date(Math.min(Date.parse(momentBefore(days, hour, minute)), now.getTime())).toISOString();

export const hoursAgo = (hours: number): string => new Date(now.getTime() - hours * (DAY / 24)).toISOString();

/** A seeded random generator: the numbers are the same at every start. */
export function variation(seed: number) {
  let state = seed;
  const next = () => {
    state = (state * 16807) % 2147483647;
    return state / 2147483647;
  };
  return {
    chance: (share: number) => next() < share,
    between: (low: number, high: number, decimals = 0) => {
      const value = low + next() * (high - low);
      return Number(value.toFixed(decimals));
    },
    pick: <T>(list: readonly T[]): T => list[Math.floor(next() * list.length)] as T,
  };
}
