import { emptyCreateForm } from "./calculator-form";
import {
  buildWeekMealsFromCreate,
  emptyMeal,
  emptyMealFood,
  mergeFoodsOntoWeekMeals,
  nutritionFormToPayload,
  templateToNutritionForm,
} from "./plan-form";

const t = (key: string, values?: object) => [key.split(".").pop(), ...Object.values(values ?? {})].join(" ");

test("builds a week of meals with each slot's share of the targets", () => {
  const body = { weightKg: "80", heightCm: "180", ageYears: "30", mealsPerDay: "4" };
  const { meals, targets } = buildWeekMealsFromCreate({ ...emptyCreateForm(), ...body }, t);
  expect(meals).toHaveLength(35);
  expect(meals.slice(0, 5).map(({ name }) => name)).toEqual([
    "defaultBreakfast",
    "defaultLunch",
    "defaultDinner",
    "defaultMealNumber 4",
    "defaultSnack",
  ]);
  expect(meals[5]).toMatchObject({
    dayType: "tuesday",
    mealKey: "breakfast",
    mealTiming: "breakfast",
    targetCalories: String(Math.round((targets.kcal * 0.25) / 1.1)),
    foods: [],
  });
});

test("recalculating keeps the foods of the day's slot, else those for every day", () => {
  const old = (dayType: string, mealKey: string, ...foodNames: string[]) =>
    emptyMeal({ dayType, mealKey, foods: foodNames.map((foodName) => emptyMealFood({ foodName })) });
  const oldMeals = [
    old("everyday", "lunch", "Rice"),
    old("monday", "lunch"),
    old("monday", "lunch", "Soup"),
    old("tuesday", "lunch"),
    old("monday", "meal4", "Bar"),
  ];
  const { meals } = buildWeekMealsFromCreate(emptyCreateForm(), t);
  const lunches = mergeFoodsOntoWeekMeals(meals, oldMeals).filter(({ foods }) => foods.length > 0);
  expect(lunches.map(({ foods }) => foods.map(({ foodName }) => foodName).join())).toEqual([
    "Soup",
    ...Array.from({ length: 6 }, () => "Rice"),
  ]);
  const ids = [...oldMeals, ...lunches].flatMap(({ foods }) => foods.map(({ localId }) => localId));
  expect(new Set(ids).size).toBe(ids.length);
  expect(meals.every(({ foods }) => foods.length === 0)).toBe(true);
});

test("opens a stored plan and sends it back as it was", () => {
  const milk = {
    id: "f1",
    name: { de: "Milch", en: "Milk" },
    servingSize: 250,
    servingUnit: "ml",
    calories: 160,
  };
  const form = templateToNutritionForm(
    {
      id: "p1",
      name: "Bulk",
      daysPerWeek: 5,
      meals: [
        {
          id: "m1",
          name: "Frühstück",
          targetCalories: 500,
          targetProtein: null,
          targetCarbs: 60,
          targetFat: 15,
          foods: [{ id: "r1", food: milk, quantity: 300 }, { food: null }],
        },
        { name: "  " },
      ],
    },
    "de",
  );
  expect(form?.meals[0]).toMatchObject({
    localId: "m1",
    dayType: "everyday",
    mealTiming: "08:00",
    mealKey: "breakfast",
    targetCalories: "500",
    targetProtein: "",
  });
  expect(form?.meals[0]?.foods[0]).toEqual({
    localId: "r1",
    foodId: "f1",
    foodName: "Milch",
    quantity: "300",
    unit: "ml",
    calories: 160,
    protein: 0,
    carbs: 0,
    fat: 0,
    servingSize: 250,
    imageUrl: "",
    food: milk,
  });
  expect(form && nutritionFormToPayload(form)).toEqual({
    name: "Bulk",
    category: "nutrition",
    description: "",
    durationWeeks: 4,
    daysPerWeek: 5,
    meals: [
      {
        name: "Frühstück",
        dayType: "everyday",
        mealTiming: "08:00",
        targetCalories: 500,
        targetProtein: 0,
        targetCarbs: 60,
        targetFat: 15,
        notes: null,
        foods: [{ foodId: "f1", quantity: 300, unit: "ml" }],
      },
    ],
  });
  expect(templateToNutritionForm(null, "de")).toBeNull();
});

test("sends a usable amount and no number for a text that is none", () => {
  const foods = [emptyMealFood({ foodId: "f1", quantity: "0" })];
  const meals = [emptyMeal({ name: " Lunch ", targetCalories: "a lot", foods })];
  const form = { name: " Cut ", description: "", durationWeeks: "", daysPerWeek: "", meals };
  expect(nutritionFormToPayload(form)).toMatchObject({
    name: "Cut",
    durationWeeks: 4,
    daysPerWeek: 7,
    meals: [{ name: "Lunch", targetCalories: null, foods: [{ quantity: 1 }] }],
  });
});
