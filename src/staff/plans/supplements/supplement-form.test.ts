import { canSaveSupplement, emptySupplementForm, supplementFormToPayload } from "./supplement-form";

test("empty fields aren't sent, zeros are", () => {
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

test("an unreadable number blocks saving, as it would be left out silently", () => {
  const form = { ...emptySupplementForm(), name: "Broth" };
  expect(
    ["", "0", "12.5", "1.2.3", "-4", "5 g"].map((protein) => canSaveSupplement({ ...form, protein })),
  ).toEqual([true, true, true, false, false, false]);
});
