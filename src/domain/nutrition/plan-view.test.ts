import { emptyMeal, type MealRow } from "./plan-form";
import {
  activePlanToNutritionView,
  mealOnAllDays,
  newMealTiming,
  nextMealTiming,
  sameMealName,
} from "./plan-view";
import { mealsForDay, WEEK_DAY_TYPES } from "./plan-week";

test.each([
  [null, "17:00"],
  [{ mealTiming: "7:30" }, "08:30"],
  [{ mealTiming: "23:30" }, "23:00"],
  [{ mealTiming: "Dinner" }, "20:00"],
  [{ mealTiming: "noon", name: "Lunch" }, "14:00"],
])("the meal after %j comes at %s", (meal, clock) => {
  expect(nextMealTiming(meal)).toBe(clock);
});

test("a new meal comes after the latest of the day, whatever the order", () => {
  expect(newMealTiming([{ mealTiming: "dinner" }, { mealTiming: "snack" }])).toBe("20:00");
  expect(newMealTiming([])).toBe("17:00");
});

test("meals are namesakes whatever the case and the blanks around", () => {
  expect([
    sameMealName(" Lunch ", "lunch"),
    sameMealName("Lunch", "Lunch 2"),
    sameMealName(null, ""),
  ]).toEqual([true, false, true]);
});

test("shows a plan with its gaps filled and unsent rows marked", () => {
  const view = activePlanToNutritionView(
    {
      id: "p",
      name: "Bulk",
      meals: [{ id: "m", foods: [{ localId: "temp-1", pending: true, quantity: 0 }] }],
    },
    "en",
  );
  expect(view).toMatchObject({ id: "p", name: "Bulk", status: "active", startDate: null });
  expect(view?.meals[0]).toMatchObject({ localId: "m", dayType: "everyday", mealTiming: "08:00" });
  expect(view?.meals[0]?.foods[0]).toMatchObject({
    localId: "temp-1",
    pending: true,
    quantity: "0",
    unit: "g",
    calories: 0,
    servingSize: 100,
  });
});

describe("a meal on all days", () => {
  const snack = (dayType: string, mealTiming = "snack", name = "Snack") =>
    emptyMeal({ localId: `${dayType} ${mealTiming} ${name}`, dayType, mealTiming, name });
  const idsOf = (meals: readonly MealRow[]) => meals.map(({ localId }) => localId);

  test("is told by its name, and by its time once a day has two of that name", () => {
    const [monday, tuesday] = [snack("monday"), snack("tuesday", "15:00", " snack")];
    expect(mealOnAllDays(monday, [monday, tuesday])).toEqual([monday, tuesday]);
    const second = snack("monday", "snack2");
    const [wednesday, thursday] = [snack("wednesday"), snack("thursday")];
    // It is ambiguous which of Thursday's two is meant.
    const twin = { ...thursday, localId: "twin" };
    const plan = [monday, second, tuesday, wednesday, thursday, twin];
    expect(idsOf(mealOnAllDays(monday, plan))).toEqual(idsOf([monday, wednesday]));
    expect(mealOnAllDays(thursday, plan)).toEqual([monday, wednesday, thursday]);
    expect(mealOnAllDays(second, plan)).toEqual([second]);
  });

  test("is never two meals of one day, whatever the plan", () => {
    let seed = 1;
    const pick = <Item>(items: readonly Item[]): Item => {
      seed = (seed * 48271) % 2147483647;
      return items[seed % items.length] as Item;
    };
    for (let plans = 0; plans < 500; plans++) {
      const meals = Array.from({ length: 1 + (plans % 20) }, (_, index) => ({
        ...snack(
          pick([...WEEK_DAY_TYPES, "everyday"]),
          pick(["snack", "snack2", "15:00"]),
          pick(["Snack", "snack ", "Iftar"]),
        ),
        localId: String(index),
      }));
      const meal = pick(meals);
      const affected = mealOnAllDays(meal, meals);
      expect(affected).toContain(meal);
      expect(affected.every(({ name }) => sameMealName(name, meal.name))).toBe(true);
      for (const day of WEEK_DAY_TYPES) expect(mealsForDay(affected, day).length).toBeLessThan(2);
    }
  });
});
