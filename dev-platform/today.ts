import type { Request } from "./app";

/** The day of a moment where the phone is that asks. */
export function dayOf(c: Request, moment: Date): string {
  try {
    return new Intl.DateTimeFormat("en-CA", { timeZone: c.req.header("x-timezone") }).format(moment);
  } catch {
    return moment.toISOString().slice(0, 10);
  }
}

/** Today where the phone is. */
export const todayOf = (c: Request): string => dayOf(c, new Date());
