import { translate } from "@/i18n/translate";
import { guideStepsOf, muscleNamesOf, trainedMusclesOf } from "./exercise-about";
import { exerciseName } from "./exercise-name";
import type { Exercise } from "./records";

test.each<[string, Exercise, string[]]>([
  ["steps stay as they are", { instructions: ["Sit. Down.", " Push "] }, ["Sit. Down.", "Push"]],
  [
    "a text is cut after full stops",
    { instructions: "Sit down. Push 2.5 kg.\nRest" },
    ["Sit down.", "Push 2.5 kg.", "Rest"],
  ],
  ["a description helps out", { instructions: { en: "" }, description: { en: "Hold it." } }, ["Hold it."]],
  ["nothing gives nothing", {}, []],
])("%s", (_, exercise, steps) => {
  expect(guideStepsOf(exercise, "en")).toEqual(steps);
});

test("what is trained is named in the language and coloured by group, the main one last", () => {
  const muscles = ["triceps", "front deltoids", "upper chest", { en: "Grip", de: "Griff" }, ""];
  const press = { bodyPart: "chest", secondaryMuscles: muscles as string[] };
  expect(muscleNamesOf(press, (key) => translate("de", key), "de")).toEqual({
    primary: "Brust",
    secondary: ["Trizeps", "front deltoids", "Obere Brust", "Griff"],
  });
  expect(trainedMusclesOf(press)).toEqual({
    "upper arms": { bucket: "moderate" },
    chest: { bucket: "fatigued" },
  });
  expect(trainedMusclesOf({ bodyPart: "cardio", target: "quads" })).toEqual({
    "upper legs": { bucket: "fatigued" },
  });
});

test("a name begins with a capital", () => {
  expect(exerciseName({ name: { en: "push-up", de: "überzug" } }, "de")).toBe("Überzug");
  expect(exerciseName({ name: null }, "en")).toBe("");
});
