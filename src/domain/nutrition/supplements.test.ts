import {
  normalizeSupplementCategory,
  SUPPLEMENT_CATEGORY_OPTIONS,
  supplementCategoryMeta,
  supplementListFrom,
  uniqueSupplementCategories,
} from "./supplements";

test.each([
  ["Amino_Acids", "amino"],
  ["OMEGA-3", "omega3"],
  ["pre  workout", "pre-workout"],
  ["fish oil", "other"],
  ["constructor", "other"],
  [null, "other"],
])("folds the category %p into %s", (value, category) => {
  expect(normalizeSupplementCategory(value)).toBe(category);
});

test("every category that a form offers has its own label", () => {
  const labels = SUPPLEMENT_CATEGORY_OPTIONS.map((option) => supplementCategoryMeta(option).labelKey);
  expect(new Set(labels).size).toBe(SUPPLEMENT_CATEGORY_OPTIONS.length);
});

test("finds the supplements in a reply and the categories among them", () => {
  const list = [{ category: "vitamin" }, { category: "Vitamins" }, { category: "protein" }, {}];
  for (const reply of [list, { data: list }, { data: { supplements: list } }, { supplements: list }])
    expect(supplementListFrom(reply)).toBe(list);
  expect(supplementListFrom({ items: list } as object)).toEqual([]);
  expect(supplementListFrom(null)).toEqual([]);
  expect(uniqueSupplementCategories(list)).toEqual(["other", "protein", "vitamins"]);
});
