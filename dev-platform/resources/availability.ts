import { z } from "zod";
import { bodyOf, type Platform, signedIn, wrapped } from "../app";
import type { Row, Store } from "../store";

const DAYS = ["monday", "tuesday", "wednesday", "thursday", "friday", "saturday", "sunday"] as const;

const daySchema = z.object({
  day: z.enum(DAYS),
  timeSlots: z.array(z.string().regex(/^\d{2}:\d{2}-\d{2}:\d{2}$/)),
});
const weekSchema = z.object({ schedule: z.array(daySchema).length(DAYS.length) });

type Week = Row & z.infer<typeof weekSchema>;

/** The working hours of coaches, by the coach. */
export const availabilityOf = (store: Store) => store.table<Week>("availability");

const CLOSED = DAYS.map((day) => ({ day, timeSlots: [] }));

export function registerAvailability({ api, store }: Platform): void {
  const weeks = availabilityOf(store);

  api.get("/coach/availability", (c) => c.json(wrapped(weeks.get(signedIn(c))?.schedule ?? CLOSED)));

  api.put("/coach/availability", async (c) => {
    const week = await bodyOf(c, weekSchema);
    return c.json(wrapped(weeks.put({ id: signedIn(c), ...week }).schedule));
  });
}
