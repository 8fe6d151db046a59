import { currentWeekDays, dayStateFor } from "./week-days";

const eaten = (calories: number, status?: string) => [{ status, foods: [{ calories }] }];

test.each([
  ["2026-12-24", [], 2200, "planned"],
  ["2026-12-23", eaten(5), 2200, "today"],
  ["2026-12-22", [], 2200, "missed"],
  ["2026-12-22", eaten(1980), 2200, "done"],
  ["2026-12-22", eaten(2420), 2200, "part"],
  ["2026-12-22", eaten(9), 0, "done"],
  ["2026-12-22", eaten(2200, "rejected"), 2200, "part"],
])("%s with %j against %s kcal: %s", (isoDate, mealLogs, targetCalories, state) => {
  expect(dayStateFor({ isoDate, todayIso: "2026-12-23", mealLogs, targetCalories })).toBe(state);
});

test("a week begins on Monday, also seen from its Sunday", () => {
  for (const day of ["2026-12-21", "2026-12-27"]) {
    const week = currentWeekDays(day);
    expect([week[0]?.iso, week[6]?.iso, week.length]).toEqual(["2026-12-21", "2026-12-27", 7]);
  }
});
