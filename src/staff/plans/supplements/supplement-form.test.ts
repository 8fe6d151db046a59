import { emptySupplementForm, supplementFormToPayload } from "./supplement-form";

test("what was left empty isn't sent, a zero is", () => {
  const form = {
    ...emptySupplementForm(),
    name: " Broth ",
    description: "  ",
    protein: "12.5",
    fat: "0",
    carbs: "1,2",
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
