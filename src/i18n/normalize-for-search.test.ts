import { normalizeForSearch } from "./normalize-for-search";

test.each([
  ["  MULLER ", "Müller"],
  ["desiree", "Désirée"],
  ["احمد", "أحمد"],
  ["محمد", "مُحَمَّد"],
  ["فاطمه", "فاطمة"],
  ["مصطفي", "مصطفى"],
])("whoever types %p means %p", (typed, written) => {
  expect(normalizeForSearch(typed)).toBe(normalizeForSearch(written));
});

test("nothing is an empty text", () => {
  expect([normalizeForSearch(undefined), normalizeForSearch(null), normalizeForSearch("  ")]).toEqual([
    "",
    "",
    "",
  ]);
});
