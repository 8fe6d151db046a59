import { now } from "@/platform/clock";

let made = 0;

/** An id that tells unsaved rows of a form apart. It is never sent. */
export function nextLocalId(prefix: string): string {
  made += 1;
  return `${prefix}-${now()}-${made}`;
}
