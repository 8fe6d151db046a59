import {
  entriesFromPlanRows,
  entriesToPayload,
  localizedDosage,
  normalizeSupplementTiming,
} from "./supplement-timings";

test.each([
  ["Morning", "morning"],
  [" Pre - Workout ", "pre_workout"],
  ["night", "before_bed"],
  ["with-meals", "with_meal"],
  ["morning dose", "anytime"],
  [null, "anytime"],
])("%p is taken %s", (stored, timing) => {
  expect(normalizeSupplementTiming(stored)).toBe(timing);
});

test("a plan's rows become entries, and entries what is sent", () => {
  const entries = entriesFromPlanRows([{ supplement: { id: "s1" }, dosage: " 5 g " }, { dosage: "1" }]);
  expect(entriesToPayload(entries)).toEqual([
    { supplementId: "s1", dosage: "5 g", timing: "anytime", notes: null },
  ]);
});

test.each([
  ["5g", "5 غ"],
  [" 2,5 G", "2,5 غ"],
  ["5 mg", "5 mg"],
  [".5g", ".5g"],
  [null, ""],
])("writes a dose of %p as %p", (dose, text) => {
  expect(localizedDosage(dose, () => "غ")).toBe(text);
});
