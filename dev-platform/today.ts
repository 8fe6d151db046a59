import type { Request } from "./app";

/** Today where the phone is. */
export function todayOf(c: Request): string {
  try {
    return new Intl.DateTimeFormat("en-CA", { timeZone: c.req.header("x-timezone") }).format(new Date());
  } catch {
    return new Date().toISOString().slice(0, 10);
  }
}
