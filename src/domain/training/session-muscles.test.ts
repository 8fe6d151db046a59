import { type Translate, translate } from "@/i18n/translate";
import {
  dominantBodyPart,
  muscleGroupsLine,
  musclesWorkedIn,
  sessionMinutes,
  sessionMuscleGroups,
  sessionMuscleStates,
  trainedExercisesOf,
} from "./session-muscles";

const parts = (...bodyParts: string[]) => bodyParts.map((bodyPart) => ({ bodyPart }));

test("what a session trains most, and in which groups", () => {
  expect(dominantBodyPart([{}, ...parts("chest", "back", "chest", "back")])).toBe("chest");
  expect(dominantBodyPart([{ exercise: { bodyPart: "back" }, bodyPart: "chest" }])).toBe("back");
  expect(dominantBodyPart(null)).toBeNull();
  expect(sessionMuscleGroups(parts("biceps", "soul", "chest", "upper arms"))).toEqual([
    "upper arms",
    "chest",
  ]);
});

test("a primary muscle outranks a secondary one", () => {
  const rows = [
    { bodyPart: "chest", secondaryMuscles: ["triceps", "delts"] },
    { exercise: { bodyPart: "upper arms" } },
  ];
  expect(sessionMuscleStates(rows)).toEqual({
    chest: { bucket: "fatigued", isSecondary: false },
    "upper arms": { bucket: "fatigued", isSecondary: false },
    shoulders: { bucket: "moderate", isSecondary: true },
  });
});

test("an exercise was trained when one of its sets was done", () => {
  const exercises = [{ setData: [{ completed: false }] }, { setRows: [{ completed: false }, {}] }, {}];
  expect(trainedExercisesOf(exercises)).toEqual([exercises[1]]);
});

test("an exercise that was left out doesn't count for the recovery", () => {
  const log = [
    { bodyPart: "chest", setData: [{ reps: 8, completed: false }] },
    { exercise: { bodyPart: "back", secondaryMuscles: ["biceps"] }, setData: [{ reps: 8, completed: true }] },
    // Older logs name no sets.
    { bodyPart: "waist" },
  ];
  expect(musclesWorkedIn(log)).toEqual([
    { bodyPart: "back", secondaryMuscles: ["biceps"] },
    { bodyPart: "waist", secondaryMuscles: undefined },
  ]);
});

test("a line of groups says how many more there are", () => {
  const t: Translate = (key, params) =>
    params ? translate("en", key, params) : key.replace("exercises.bodyParts.", "");
  const groups = ["chest", "back", "neck", "waist"];
  expect([muscleGroupsLine(groups, t, 2), muscleGroupsLine(groups, t, 4), muscleGroupsLine([], t)]).toEqual([
    "chest · back +2",
    "chest · back · neck · waist",
    "",
  ]);
});

test("how long a session takes", () => {
  expect([
    sessionMinutes(45.4, 9),
    sessionMinutes(0, 1),
    sessionMinutes(null, 4),
    sessionMinutes("x"),
  ]).toEqual([45, 20, 32, null]);
});
