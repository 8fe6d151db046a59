import {
  activeWeekDayTypes,
  dayLogged,
  dayTargets,
  firstDayWithMeals,
  foodLoggedMacros,
  mealsForDay,
  templateListKcal,
  templateMealCount,
  weekLogged,
  weekTargets,
} from "./plan-week";

const mealOn = (dayType: string | undefined, targetCalories: number | string) => ({
  dayType,
  targetCalories,
});

test("a meal for every day counts once on each day that the plan covers", () => {
  const named = [
    mealOn("wednesday", 500),
    mealOn("monday", "500"),
    mealOn("everyday", 200),
    mealOn("noday", 9),
  ];
  expect(activeWeekDayTypes(named)).toEqual(["monday", "wednesday"]);
  expect(weekTargets(named).calories).toBe(1400);
  expect(dayTargets(named, "tuesday").calories).toBe(200);

  const unnamed = [mealOn(undefined, 100), mealOn("everyday", 100), mealOn("", 100)];
  expect(weekTargets(unnamed).calories).toBe(2100);
  expect(firstDayWithMeals(unnamed)).toBe("monday");
  expect(weekTargets(null).calories).toBe(0);
});

test("finds the first day with meals", () => {
  expect(firstDayWithMeals([mealOn("sunday", 1), mealOn("thursday", 1)])).toBe("thursday");
  expect(firstDayWithMeals([mealOn("noday", 1)])).toBe("monday");
});

test("orders a day by time without touching the plan", () => {
  const meals = [{ mealTiming: "12:00" }, { mealTiming: "07:30", dayType: "monday" }, { mealTiming: null }];
  const given = [...meals];
  expect(mealsForDay(meals, "monday").map(({ mealTiming }) => mealTiming)).toEqual([null, "07:30", "12:00"]);
  expect(meals).toEqual(given);
});

test.each([
  [{ quantity: "2", unit: "pcs", servingSize: 50, calories: 100 }, 200],
  [{ quantity: 1, unit: "cup", servingSize: 100, calories: 52 }, 124.8],
  [{ quantity: "some", unit: "g", servingSize: 100, calories: 52 }, 0],
])("a row %p holds %p kcal", (row, calories) => {
  expect(foodLoggedMacros(row).calories).toBeCloseTo(calories);
  expect(dayLogged([{ foods: [row, row] }], "friday").calories).toBeCloseTo(2 * calories);
  expect(weekLogged([{ dayType: "friday", foods: [row] }]).calories).toBeCloseTo(calories);
});

test("lists a template by its targets, else by its foods", () => {
  const food = { servingSize: 40, servingUnit: "slice", calories: 100 };
  const foods = [
    { food, quantity: 3 },
    { food, quantity: 40, unit: "g" },
  ];
  expect(templateListKcal({ meals: [{ dayType: "monday", targetCalories: "450.5", foods }] })).toBe(451);
  expect(templateListKcal({ meals: [{ foods }, { dayType: "tuesday", targetCalories: 700 }] })).toBe(400);
  expect(templateListKcal(null)).toBe(0);
});

test("counts the meals of a template's day", () => {
  const counted = (...days: (string | undefined)[]) =>
    templateMealCount({ meals: days.map((dayType) => ({ dayType })) });
  expect(counted("monday", "monday", "everyday", "tuesday")).toBe(2);
  expect(counted("everyday", "tuesday", undefined)).toBe(1);
  expect(counted(undefined, "tuesday")).toBe(2);
});
