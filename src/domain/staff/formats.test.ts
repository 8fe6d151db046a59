import { translate } from "@/i18n/translate";
import { formatMoney, formatRelativeTime, formatShortDate } from "./formats";
import { buildScheduledAt } from "./scheduled-at";

const NOW = new Date(2026, 2, 5, 12).getTime();
jest.useFakeTimers({ now: NOW });
const t = (key: Parameters<typeof translate>[1], params?: Parameters<typeof translate>[2]) =>
  translate("en", key, params);

test.each([
  [999.5, "eur", "en", "€1,000"],
  [999.5, null, "de", "1.000 €"],
  [12.5, undefined, "de", "13 €"],
  [null, "usd", "en", "$0"],
  [12.5, "eu", "en", "13 EU"],
  [40, "eur", "ar", "40"],
])("%p %p in %p reads %p", (amount, currency, language, text) => {
  expect(formatMoney(amount, currency, language).replace(/\s/g, " ")).toContain(text);
});

test.each([
  ["2025-03-05", "Mar 5"],
  [new Date(2025, 2, 5, 23, 59).toISOString(), "Mar 5"],
  ["", "—"],
  [0, "—"],
  ["soon", "—"],
])("the short date of %p is %p", (value, text) => expect(formatShortDate(value, "en")).toBe(text));

test.each([
  [29, "Just now"],
  [-500, "Just now"],
  [30, "1m ago"],
  [59 * 60 + 40, "1h ago"],
  [23 * 3600 + 40 * 60, "Mar 4"],
])("%p seconds ago reads %p", (seconds, text) => {
  expect(formatRelativeTime(NOW - seconds * 1000, "en", t)).toBe(text);
});

test("a day and a time of this device become a moment, anything else fails", () => {
  expect(buildScheduledAt("2026-03-30", "10:05")).toBe(new Date(2026, 2, 30, 10, 5).toISOString());
  for (const [day, time] of [
    ["2026-02-31", "10:00"],
    ["", "10:00"],
    ["2026-03-30", "24:00"],
    ["2026-03-30", ""],
  ] as const)
    expect(() => buildScheduledAt(day, time)).toThrow();
});
