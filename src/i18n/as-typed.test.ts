import { asTyped } from "./as-typed";

test.each([
  ["  MULLER ", "Müller"],
  ["desiree", "Désirée"],
  ["احمد", "أحمد"],
  ["محمد", "مُحَمَّد"],
  ["فاطمه", "فاطمة"],
  ["مصطفي", "مصطفى"],
])("whoever types %p means %p", (typed, written) => {
  expect(asTyped(typed)).toBe(asTyped(written));
});

test("nothing is an empty text", () => {
  expect([asTyped(undefined), asTyped(null), asTyped("  ")]).toEqual(["", "", ""]);
});
