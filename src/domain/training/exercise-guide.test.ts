import { localizedGuideContent, muscleGroupOf } from "./exercise-guide";

test("muscles and body parts find their place on the map", () => {
  expect([" lats ", "LOWER BACK", "hip flexors", "neck", "upper legs"].map(muscleGroupOf)).toEqual([
    "back",
    "back",
    "waist",
    "neck",
    "upper legs",
  ]);
  expect(["cardio", "hands", "long head of the biceps", "constructor", 7, null].map(muscleGroupOf)).toEqual(
    Array(6).fill(null),
  );
});

test.each<[unknown, string, string, string[]]>([
  [" Breathe out. ", "de", "Breathe out.", []],
  [["", null, " Stand up ", 0], "de", "", ["Stand up"]],
  [{ en: "Up", de: ["Hoch", "Runter"] }, "de", "", ["Hoch", "Runter"]],
  [{ en: "Up", de: null }, "de", "Up", []],
  [{ fr: ["Debout"], it: "Su" }, "ar", "", ["Debout"]],
  [{ en: "", fr: ["Debout"] }, "en", "", []],
  [{ en: { text: "Up" } }, "en", "", []],
  [null, "en", "", []],
  [7, "en", "", []],
])("the guide %j in %s", (value, language, text, steps) => {
  expect(localizedGuideContent(value, language)).toEqual({ text, steps });
});
