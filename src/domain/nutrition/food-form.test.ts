import { translate } from "@/i18n/translate";
import { scaleFoodMacros } from "./food-amounts";
import {
  canSubmitCreateFood,
  createFoodPayload,
  emptyCreateFoodForm,
  macroCalorieCheck,
  weighedPieceText,
} from "./food-form";
import { servingAsEntered } from "./logged-serving";

const bar = { ...emptyCreateFoodForm(" Oat bar "), calories: "200" };

test.each([
  ["500", "540", false],
  ["200", "240", true],
  ["100", "120", false],
  ["199.6", "165", true],
  ["200", "0", false],
])("entered %s kcal against %s from the macros warns: %p", (calories, fromMacros, mismatch) => {
  const form = { ...bar, calories, carbs: String(Number(fromMacros) / 4) };
  expect(macroCalorieCheck(form)).toEqual({
    mismatch,
    fromMacros: Number(fromMacros),
    entered: Math.round(Number(calories)),
  });
});

test.each([
  ["a name and energy", {}, true],
  ["a name of one letter", { name: " O " }, false],
  ["no serving size", { servingSize: "" }, false],
  ["no energy", { calories: "0" }, false],
  ["a negative macro", { fat: "-3" }, false],
  ["an unreadable macro", { protein: "1.2.3" }, false],
])("a food with %s may be saved: %p", (_, fields, allowed) => {
  expect(canSubmitCreateFood({ ...bar, ...fields })).toBe(allowed);
});

test("sends the food named in the user's language", () => {
  expect(createFoodPayload({ ...bar, brandName: "  ", servingSize: "x", protein: "4.5" }, "de")).toEqual({
    name: { de: "Oat bar" },
    servingSize: 100,
    servingUnit: "g",
    calories: 200,
    protein: 4.5,
    carbs: 0,
    fat: 0,
    visibility: "private",
    sourceType: "user_submitted",
  });
});

test.each([
  ["12", "480", { servingSize: 1, calories: 40, protein: 2 }, 12, "piece", 240],
  // 12 or 100 pieces that could well weigh 12 or 100 g stay a weight.
  ["12", "60", { servingSize: 12, calories: 60, protein: 24 }, 12, "g", 360],
  ["100", "950", { servingSize: 100, calories: 950, protein: 24 }, 100, "g", 5700],
])("%s pieces with %s kcal add that to the day", (servingSize, calories, sent, quantity, unit, ofSix) => {
  const form = { ...bar, servingSize, servingUnit: "piece", calories, protein: "24" };
  const food = createFoodPayload(form);
  expect(food).toMatchObject(sent);
  expect(servingAsEntered(food, form)).toMatchObject({
    quantity,
    unit,
    macros: { calories: Number(calories) },
  });
  expect(scaleFoodMacros(food, 6, "pcs").calories).toBe(ofSix);
});

test.each([
  ["20", "piece", "140", "Values per 1 pcs (20 g)"],
  ["100", "piece", "", "Values per 1 pcs (100 g)"],
  // These are counted.
  ["3", "piece", "210", null],
  ["20", "piece", "400", null],
  ["", "piece", "140", null],
  ["20", "g", "140", null],
])("for %s %s with %s kcal the form says: %p", (servingSize, servingUnit, calories, text) => {
  const form = { ...bar, servingSize, servingUnit, calories };
  expect(weighedPieceText(form, (key, values) => translate("en", key, values))).toBe(text);
});
