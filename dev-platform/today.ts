import type { Request } from "./app";

/** The local day of a moment, in the time zone of the phone that sent the request. */
export function dayOf(c: Request, moment: Date): string {
  try {
    return new Intl.DateTimeFormat("en-CA", { timeZone: c.req.header("x-timezone") }).format(moment);
  } catch {
    return moment.toISOString().slice(0, 10);
  }
}

/** Today in the time zone of the phone that sent the request. */
export const todayOf = (c: Request): string => dayOf(c, new Date());
