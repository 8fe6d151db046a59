import { canSaveSupplement, emptySupplementForm, supplementFormToPayload } from "./supplement-form";

test("what was left empty isn't sent, a zero is", () => {
  const form = {
    ...emptySupplementForm(),
    name: " Broth ",
    description: "  ",
    protein: "12.5",
    fat: "0",
  };
  expect(JSON.parse(JSON.stringify(supplementFormToPayload(form)))).toEqual({
    name: { en: "Broth" },
    category: "other",
    timing: "anytime",
    form: "capsule",
    protein: 12.5,
    fat: 0,
    status: "approved",
  });
});

test("a figure that can't be read is corrected first: it would be missing without a word", () => {
  const form = { ...emptySupplementForm(), name: "Broth" };
  expect(
    ["", "0", "12.5", "1.2.3", "-4", "5 g"].map((protein) => canSaveSupplement({ ...form, protein })),
  ).toEqual([true, true, true, false, false, false]);
});
