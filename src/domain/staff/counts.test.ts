import { countBy, formatWeekdayLabels, monthLabels, monthlyCounts, topN } from "./counts";

test("groups come by size, then by name; what has no kind is one group", () => {
  const rows = ["b", "a", "", "b", "a", null, "c"].map((kind) => ({ kind }));
  const counts = countBy(rows, ({ kind }) => kind);
  expect(counts.map(({ label, value }) => `${label}${value}`).join()).toBe("—2,a2,b2,c1");
  expect(topN(counts, 1)).toEqual([{ label: "—", value: 2 }]);
});

test("rows are counted in their own month, across the turn of the year", () => {
  const rows = [
    { createdAt: new Date(2026, 0, 1, 0, 30).getTime() },
    { createdAt: new Date(2025, 11, 31, 23, 30).toISOString() },
    { createdAt: "2025-12-01" },
    { createdAt: "2025-07-31" },
    { createdAt: "never" },
    {},
  ];
  const buckets = monthlyCounts(rows, 6, new Date(2026, 0, 15));
  expect(buckets.map(({ key, value }) => `${key}:${value}`).join()).toBe(
    "2025-08:0,2025-09:0,2025-10:0,2025-11:0,2025-12:2,2026-01:1",
  );
  expect(monthLabels(buckets, "en").join()).toBe("Aug,Sep,Oct,Nov,Dec,Jan");
  expect(monthlyCounts(rows, 0)).toEqual([]);
  expect(monthLabels(undefined, "en")).toEqual([]);
});

test("weekdays are named by their date, or by their place in the week", () => {
  const buckets = [{ year: 2026, monthIndex: 4, dayOfMonth: 6 }, { dayIndex: 0 }, { dayIndex: 6 }, {}];
  expect(formatWeekdayLabels(buckets, "en").join()).toBe("Wed,Sun,Sat,Sun");
  expect(formatWeekdayLabels(buckets, "de")[0]).toMatch(/^Mi/);
});
