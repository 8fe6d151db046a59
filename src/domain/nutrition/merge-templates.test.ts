import { rebased } from "./merge-templates";
import { emptyMeal, emptyMealFood, type NutritionForm } from "./plan-form";

/** "Lunch#2" is a row with its own id and the name "Lunch". */
type Meals = Record<string, string>;

const nameOf = (row: string) => row.split("#")[0] ?? "";
const form = (meals: Meals, ids = ""): NutritionForm => ({
  name: "Week",
  description: "",
  durationWeeks: "4",
  daysPerWeek: "7",
  meals: Object.entries(meals).map(([meal, foods]) =>
    emptyMeal({
      localId: ids + meal,
      name: nameOf(meal),
      foods: foods
        .split(" ")
        .filter(Boolean)
        .map((food) => emptyMealFood({ localId: `${ids}${meal} ${food}`, foodId: nameOf(food) })),
    }),
  ),
});
const mealsOf = ({ meals }: NutritionForm) =>
  meals.map(({ name, foods }) => [name, ...foods.map(({ foodId }) => foodId)].join(" "));

test.each<[string, Meals, Meals, string[]]>([
  ["foods added on both", { Lunch: "egg fig" }, { Lunch: "egg nut" }, ["Lunch egg nut fig"]],
  ["a food deleted here, and one added there", { Lunch: "" }, { Lunch: "egg nut" }, ["Lunch nut"]],
  ["a food deleted there, and one added here", { Lunch: "egg fig" }, { Lunch: "" }, ["Lunch fig"]],
  ["a meal deleted there", { Lunch: "egg" }, {}, []],
  ["a meal deleted there and changed here", { Lunch: "egg fig" }, {}, ["Lunch egg fig"]],
  [
    "a save that has arrived unnoticed",
    { Lunch: "egg fig fig#2" },
    { Lunch: "egg fig" },
    ["Lunch egg fig fig"],
  ],
  ["a meal replaced here", { "Lunch#copy": "rice" }, { Lunch: "egg nut" }, ["Lunch rice"]],
])("merges %s", (_case, mine, theirs, merged) => {
  const base = form({ Lunch: "egg" });
  const result = rebased({ base, form: form(mine) }, form(theirs, "new "));
  expect(mealsOf(result.form)).toEqual(merged);
  // The next merge begins from here.
  expect(mealsOf(rebased(result, form(theirs, "newer ")).form)).toEqual(merged);
});

test("each field keeps its newest value, and what was changed here wins", () => {
  const base = form({ Lunch: "egg" });
  const [lunch] = base.meals;
  const mine = { ...base, name: "Mine", meals: [{ ...lunch, notes: "Mine" } as typeof lunch & object] };
  const read = form({ Lunch: "egg" }, "new ");
  const theirs = {
    ...read,
    name: "Theirs",
    description: "Theirs",
    meals: read.meals.map((meal) => ({ ...meal, notes: "Theirs", targetFat: "30" })),
  };
  const { form: merged } = rebased({ base, form: mine }, theirs);
  expect(merged).toMatchObject({
    name: "Mine",
    description: "Theirs",
    meals: [{ localId: "Lunch", notes: "Mine", targetFat: "30" }],
  });
});

test("a meal that another device has renamed in its language stays one meal", () => {
  const base = form({ Lunch: "egg" });
  const { form: merged } = rebased(
    { base, form: form({ Lunch: "egg fig" }) },
    form({ Mittagessen: "egg" }, "new "),
  );
  expect(mealsOf(merged)).toEqual(["Mittagessen egg fig"]);
});

test("of two meals in one slot, the one that another device has deleted isn't taken for the other", () => {
  const base = form({ Snack: "egg", "Late snack": "nut" });
  const mine = form({ Snack: "egg", "Late snack": "nut fig" });
  const { form: merged } = rebased({ base, form: mine }, form({ "Late snack": "nut" }, "new "));
  expect(mealsOf(merged)).toEqual(["Late snack nut fig"]);
});
