import { LOCALES, translate } from "@/i18n/translate";
import {
  dayTypeFromIso,
  formatEatenFoodDetail,
  formatPlanFoodDetail,
  planMealLabel,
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

test("a name that the editor offers is read in any language, whatever the slot", () => {
  const names = ["preWorkout", "postWorkout", "suhoor", "iftar"] as const;
  const labels = names.map((name) =>
    LOCALES.map((language) => {
      const written = translate(language, `coach.nutrition.editor.mealTypes.${name}`);
      return planMealLabel({ name: ` ${written.toUpperCase()}`, mealTiming: "21:00" }, t);
    }),
  );
  expect(labels).toEqual(names.map((name) => [name, name, name]));
  expect(planMealLabel({ name: "Second Iftar", mealTiming: "21:00" }, t)).toBe("snack 3");
});

test("writes a planned food's amount and energy", () => {
  const food = { servingUnit: "slice", servingSize: 50, calories: 120 };
  expect(formatPlanFoodDetail({ food, quantity: 2, unit: "slice" }, t)).toBe("2 slice · 240 kcal");
  expect(formatPlanFoodDetail({ food, quantity: 125, unit: "slice" }, t)).toBe("125 g · 300 kcal");
  expect(formatPlanFoodDetail({ food, quantity: null }, t)).toBe("0 kcal");
});

test("writes in pieces what is served by the piece, where a weight is only assumed", () => {
  const cake = { servingUnit: "piece", servingSize: 3, calories: 105, sourceType: "user_submitted" };
  const almond = { servingUnit: "piece", servingSize: 1, calories: 7, sourceType: "user_submitted" };
  const grams = (food: object, quantity: number) => formatPlanFoodDetail({ food, quantity, unit: "g" }, t);
  expect([grams(cake, 300), grams(cake, 150), grams(almond, 2300)]).toEqual([
    "3 pcs · 105 kcal",
    "1.5 pcs · 53 kcal",
    "23 pcs · 161 kcal",
  ]);
  // A tiny amount isn't shown as "0 pcs", and a weighed food keeps its weight.
  expect(grams(cake, 4)).toBe("4 g · 1 kcal");
  expect(grams({ ...cake, servingSize: 50 }, 150)).toBe("150 g · 315 kcal");
  const eaten = { quantity: 300, unit: "g", calories: 105, food: cake };
  expect(formatEatenFoodDetail({ food: cake }, eaten, t)).toBe("3 pcs · 105 kcal");
});

test("a planned food's outcome moves to the end when it changes", () => {
  const records = ["row", "b", "c"].map((planMealFoodId) => ({
    planMealFoodId,
    status: "accepted" as const,
  }));
  const changed = upsertAdherenceRecord(records, "row", { status: "skipped" });
  expect(changed.map(({ planMealFoodId }) => planMealFoodId)).toEqual(["b", "c", "row"]);
  expect(changed[2]).toEqual({ planMealFoodId: "row", status: "skipped", mealLogId: null });
  expect(records).toHaveLength(3);
});
