const DAY = /^(\d{4})-(\d{2})-(\d{2})$/;
const TIME = /^([01]\d|2[0-3]):([0-5]\d)$/;

/** Converts a local day and time to a moment for the server. Throws if either is invalid. */
export function buildScheduledAt(day: string, time: string): string {
  const [, year, month, date] = DAY.exec(day) ?? [];
  const [, hours, minutes] = TIME.exec(time) ?? [];
  const moment = new Date(Number(year), Number(month) - 1, Number(date), Number(hours), Number(minutes));
  // 31 February would be a day in March.
  if (moment.getDate() !== Number(date)) throw new Error("This is no day and time");
  return moment.toISOString();
}
