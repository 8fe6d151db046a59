import { scaleFoodMacros } from "../nutrition/food-amounts";
import {
  changedFoodFields,
  emptyFoodForm,
  fillingOf,
  foodToForm,
  formToFoodPayload,
  parseDietaryType,
  pendingItemToForm,
  unreadableIn,
} from "./console-foods";

const form = (typed: object) => ({ ...emptyFoodForm(), nameEn: "Oats", ...typed });

test("a name alone makes a food without values, of 100 g", () => {
  expect(formToFoodPayload(form({ nameEn: " Oats ", nameAr: " " }))).toEqual({
    name: { en: "Oats", ar: "" },
    calories: 0,
    protein: 0,
    carbs: 0,
    fat: 0,
    fiber: null,
    sugar: null,
    sodium: null,
    servingSize: 100,
    servingUnit: "g",
    category: null,
    imageUrl: null,
    brandName: null,
    barcode: null,
    locale: null,
    sourceType: "user_submitted",
    keywords: null,
    dietaryType: null,
  });
});

test.each([
  [{ servingSize: "0.5" }, { servingSize: 0.5 }],
  [{ servingSize: "12.345" }, { servingSize: 12.345 }],
  [{ servingSize: "0" }, { servingSize: 100 }],
  [
    { calories: "12.345", fat: "0.125" },
    { calories: 12.35, fat: 0.13 },
  ],
  [
    { protein: "2.675", fiber: "0" },
    { protein: 2.67, fiber: 0 },
  ],
])("%j is sent as %j", (typed, sent) => expect(formToFoodPayload(form(typed))).toMatchObject(sent));

test("a stored food fills the form, whatever form its names have", () => {
  expect(foodToForm({ name: "Oats", servingSize: 150.0, calories: "12.50", fat: 6.66666 })).toMatchObject({
    nameEn: "Oats",
    servingSize: "150",
    calories: "12.5",
    fat: "6.67",
    fiber: "",
  });
  expect(foodToForm({ name: '{"en":"Oats","de":"Hafer"}' })).toMatchObject({
    nameEn: "Oats",
    nameDe: "Hafer",
    servingSize: "100",
  });
});

test.each([
  ["halal", "halal"],
  ['["halal","vegan"]', "halal, vegan"],
  [{ a: "halal", b: "vegan" }, "halal, vegan"],
  ['"halal"', "halal"],
  ["12", "12"],
  [null, ""],
])("the dietary type %j reads %p", (stored, text) => expect(parseDietaryType(stored)).toBe(text));

test("an estimate fills the form; without one the item's name does", () => {
  expect(pendingItemToForm({ id: "1", name: "Fig bar" })).toMatchObject({
    nameEn: "Fig bar",
    keywords: "Fig bar",
    servingSize: "100",
    sourceType: "ai_pending_approved",
  });
  const estimatedNutrition = {
    estimatedQuantityGrams: 180,
    keywords: ["fig", "bar"],
    names: { de: "Riegel" },
  };
  expect(pendingItemToForm({ id: "1", name: "Fig bar", estimatedNutrition })).toMatchObject({
    nameEn: "Fig bar",
    nameDe: "Riegel",
    keywords: "fig,bar",
    servingSize: "180",
  });
});

test("invalid fields are marked, only changed ones are sent, and only empty ones are filled", () => {
  expect([...unreadableIn(form({ calories: "1.500", fat: "-2", carbs: "x", sugar: "2.5" }), null)]).toEqual([
    "calories",
    "carbs",
    "fat",
  ]);
  const changes = { nameDe: "Hafer", fat: "7" };
  expect(changedFoodFields(form({ ...changes, calories: "370" }), changes, form({}))).toEqual({
    name: { en: "Oats", de: "Hafer" },
    fat: 7,
  });
  expect(fillingOf(form({}), form({ nameEn: "Rolled oats", nameDe: "Hafer" }))).toEqual({ nameDe: "Hafer" });
});

test("ten tomatoes keep their energy if the superadmin changes the source", () => {
  const stored = form({ servingSize: "10", servingUnit: "piece", calories: "30", fat: "0.3" });
  const changes = { sourceType: "verified_admin" };
  const sent = changedFoodFields({ ...stored, ...changes }, changes, stored);
  expect(sent).toEqual({
    ...changes,
    servingSize: 100,
    calories: 3,
    protein: 0,
    carbs: 0,
    fat: 0.03,
    fiber: null,
    sugar: null,
    sodium: null,
  });
  const tomatoes = { ...formToFoodPayload(stored), ...sent };
  expect(scaleFoodMacros(tomatoes, 10, "pcs").calories).toBeCloseTo(30);

  // An olive does weigh 4 g, whatever the source; and an edited serving counts as it is written.
  const olive = form({ servingSize: "4", servingUnit: "piece", calories: "6", sourceType: "import" });
  expect(changedFoodFields({ ...olive, ...changes }, changes, olive)).toEqual(changes);
  const weighed = { ...changes, servingSize: "9" };
  expect(changedFoodFields({ ...stored, ...weighed }, weighed, stored)).toEqual({
    ...changes,
    servingSize: 9,
  });
});
