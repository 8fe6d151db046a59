import type { MealLog } from "../records";
import {
  dayTypeFromIso,
  findMealLogForPlanFood,
  formatPlanFoodDetail,
  planFoodDayStatus,
  planMealSlotLabel,
  sortPlanMealsBySlot,
  upsertAdherenceRecord,
} from "./plan-meals";

const t = (key: string, values?: object) => [key.split(".").pop(), ...Object.values(values ?? {})].join(" ");

test.each([
  ["2026-12-20", "sunday"],
  ["2026-12-21", "monday"],
  ["2026-12-22T23:59:00.000Z", "tuesday"],
  ["some day", "monday"],
])("the weekday of %s is %s", (day, dayType) => {
  expect(dayTypeFromIso(day)).toBe(dayType);
});

test("names slots and sorts meals by them", () => {
  expect(["meal5", "snack3", "", "lunch"].map((slot) => planMealSlotLabel(slot, t))).toEqual([
    "mealNumber 5",
    "snack 3",
    "snack",
    "lunch",
  ]);
  const meals = [
    { mealTiming: "16:00" },
    { name: "Lunch", mealTiming: "13:00" },
    { name: "Meal 4" },
    { name: "Lunch", mealTiming: "12:00" },
    { mealTiming: "breakfast" },
  ];
  expect(sortPlanMealsBySlot(meals)).toEqual([4, 3, 1, 2, 0].map((index) => meals[index]));
});

test("writes a planned food's amount and energy", () => {
  const food = { servingUnit: "slice", servingSize: 50, calories: 120 };
  expect(formatPlanFoodDetail({ food, quantity: 2, unit: "slice" }, t)).toBe("2 slice · 240 kcal");
  expect(formatPlanFoodDetail({ food, quantity: 125, unit: "slice" }, t)).toBe("125 g · 300 kcal");
  expect(formatPlanFoodDetail({ food, quantity: null }, t)).toBe("0 kcal");
});

const rice = { id: "row", foodId: "rice", quantity: 150, unit: "g" };
const logOf = (mealTiming: string, quantity: number, unit: string, foodId = "rice"): MealLog => ({
  id: "log",
  mealTiming,
  foods: [{ foodId: "oil" }, { foodId, quantity, unit }],
});

test.each([
  ["dinner", logOf("Dinner", 151.4, "g"), true],
  ["dinner", logOf("dinner", 151.5, "g"), false],
  ["dinner", logOf("dinner", 150, "ml"), false],
  ["dinner", logOf("lunch", 150, "g"), false],
  ["dinner", logOf("dinner", 150, "g", "pasta"), false],
  ["snack", logOf("snack2", 150, "g"), true],
  ["dinner", { ...logOf("dinner", 150, "g"), status: "rejected" }, false],
])("150 g planned for %s and %p: %p", (slot, log, matches) => {
  expect(findMealLogForPlanFood([{}, log], rice, slot)).toBe(matches ? log : null);
});

describe("the outcome of a planned food", () => {
  const eaten = logOf("lunch", 150, "g");
  const rejected = { ...eaten, id: "rejected", status: "rejected" };
  const statusOf = (record: object | null, mealLogs: MealLog[]) => {
    const records = record ? upsertAdherenceRecord([], "row", { status: "accepted", ...record }) : null;
    const adherenceRow = { data: { records } };
    const { status, mealLogId } = planFoodDayStatus({
      foodRow: rice,
      mealKey: "lunch",
      adherenceRow,
      mealLogs,
    });
    return [status, mealLogId];
  };

  test.each<[string, object | null, MealLog[], unknown[]]>([
    ["open", null, [], ["pending", null]],
    ["eaten without a record", null, [eaten], ["accepted", "log"]],
    ["skipped although eaten", { status: "skipped" }, [eaten], ["skipped", null]],
    ["ticked off offline", {}, [], ["accepted", null]],
    ["ticked off, log found", {}, [eaten], ["accepted", "log"]],
    ["ticked off by a log that is not loaded", { mealLogId: "other" }, [], ["accepted", "other"]],
    ["rejected by the coach", { mealLogId: "rejected" }, [rejected], ["pending", null]],
    ["logged again after that", { mealLogId: "rejected" }, [rejected, eaten], ["accepted", "log"]],
  ])("%s", (_, record, mealLogs, outcome) => {
    expect(statusOf(record, mealLogs)).toEqual(outcome);
  });

  test("moves to the end when it changes", () => {
    const records = ["row", "b", "c"].map((planMealFoodId) => ({
      planMealFoodId,
      status: "accepted" as const,
    }));
    const changed = upsertAdherenceRecord(records, "row", { status: "skipped" });
    expect(changed.map(({ planMealFoodId }) => planMealFoodId)).toEqual(["b", "c", "row"]);
    expect(changed[2]).toEqual({ planMealFoodId: "row", status: "skipped", mealLogId: null });
    expect(records).toHaveLength(3);
  });
});
