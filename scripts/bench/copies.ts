import type { Place } from "./line";

/** Copies mia's newest record of a table into the days before, two a day. */
export async function fillWithCopies(
  { platform: { control } }: Place,
  table: string,
  count: number,
  dayField: string,
): Promise<void> {
  const records = (await control.records(table)) as { id: string; [field: string]: unknown }[];
  const sample = records.find((record) => record.clientId === "user-mia");
  for (let index = 1; index <= count; index++) {
    const moment = new Date(Date.now() - index * 43_200_000).toISOString();
    const row = { ...sample, id: `bench-${table}-${index}`, [dayField]: moment };
    await control.putRecord({ table, row });
  }
}
