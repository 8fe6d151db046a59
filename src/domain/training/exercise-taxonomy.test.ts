import { textKeyFrom } from "@/i18n/translate";
import { exerciseFilterOptions, toggleExercise } from "./exercise-choice";
import { equipmentIconName, exerciseAnimation, exerciseThumbnail } from "./exercise-pictures";
import {
  alternativeBodyParts,
  exerciseMatchesEquipment,
  expandEquipmentValues,
  groupExercisesAlphabetically,
  HOME_EQUIPMENT_IDS,
  isBodyweightEquipment,
  isHomeFriendlyExercise,
  translatedFilterLabel,
} from "./exercise-taxonomy";
import type { Exercise } from "./records";

test.each<[string, string, boolean]>([
  ["cardio", "stationary bike", true],
  ["cardio", "cardio", false],
  [" Body Weight ", "none", true],
  ["Band", "resistance band", true],
  ["rope", "rope", true],
  ["rope", "cable", false],
])("a filter on %p and an exercise with %p", (filter, equipment, matches) => {
  expect(exerciseMatchesEquipment({ equipment }, [filter])).toBe(matches);
});

test("filter values come once each", () => {
  expect(expandEquipmentValues(["band", "resistance band", "Band", ""])).toEqual(["band", "resistance band"]);
  expect([expandEquipmentValues("rope"), expandEquipmentValues(null)]).toEqual([["rope"], []]);
});

test.each<[Exercise, boolean]>([
  [{ equipment: "body weight", name: "Push-up" }, true],
  [{ equipment: "body weight", name: { de: "Ringstütz", en: "Push-up on Rings" } }, false],
  [{ equipment: "body weight", name: "Barre stretch" }, true],
  [{ equipment: "body weight", name: "TRX row" }, false],
  [{ equipment: "body weight" }, true],
  [{ equipment: "dumbbell", name: "Dumbbell bench press" }, true],
  [{ equipment: "barbell", name: "Squat" }, false],
])("%j at home: %p", (exercise, isFriendly) => {
  expect(isHomeFriendlyExercise(exercise, HOME_EQUIPMENT_IDS)).toBe(isFriendly);
});

test("words and spellings", () => {
  expect(["Body_Weight", "body-weight", "bodyweight", "weight", null].map(isBodyweightEquipment)).toEqual([
    true,
    true,
    true,
    false,
    false,
  ]);
  expect([" LEGS ", "neck", "glutes", ""].map(alternativeBodyParts)).toEqual([
    ["upper legs", "lower legs"],
    ["neck"],
    [],
    [],
  ]);
  expect(["leverage machine", "leverage_machine", "constructor"].map(equipmentIconName)).toEqual([
    "ph-barbell",
    "ph-sliders-horizontal",
    "ph-barbell",
  ]);
});

test("lists show a still picture, an exercise's own page the moving one", () => {
  const own = { gifUrl: "/exercises/videos/squat.gif" };
  expect([exerciseThumbnail(own), exerciseAnimation(own)]).toEqual([
    "/exercises/images/squat.jpg",
    own.gifUrl,
  ]);
  expect(exerciseThumbnail({ gifUrl: "https://example.org/a.gif" })).toBe("https://example.org/a.gif");
  expect([exerciseThumbnail(null), exerciseAnimation({ imageUrl: "" })]).toEqual([null, null]);
});

test("labels fall back to the library's value", () => {
  const t = (key: string) => (key === "exercises.equipment.rope" ? "Seil" : key);
  const { bodyPartOptions, equipmentOptions } = exerciseFilterOptions(t, ["back", "upper arms"]);
  expect(bodyPartOptions.map(({ label }) => label)).toEqual(["back", "upper arms"]);
  expect(equipmentOptions).toHaveLength(20);
  expect(equipmentOptions.find(({ value }) => value === "rope")?.label).toBe("Seil");
  expect(translatedFilterLabel(t, textKeyFrom("missing"), "")).toBe("missing");
});

test("exercises are grouped by their first letter in the language's order", () => {
  const names = ["zercher", " übung", "Ärmel", "ضغط", "3 way", "Arm", ""];
  const groups = groupExercisesAlphabetically(names, "de", (name) => name);
  expect(groups.map(({ letter, rows }) => letter + rows.length)).toEqual(["#3", "A1", "Ä1", "Ü1", "Z1"]);
});

test("picking one exercise or several", () => {
  const [a, b, c] = ["a", "b", "c"].map((id) => ({ id })) as [Exercise, Exercise, Exercise];
  const pick = (rules: Parameters<typeof toggleExercise>[2], ...taps: Exercise[]) =>
    taps.reduce<readonly Exercise[]>((picked, tapped) => toggleExercise(picked, tapped, rules), []);
  expect(pick({}, a, b, c, b)).toEqual([a, c]);
  expect(pick({ single: true }, a, b)).toEqual([b]);
  expect(pick({ single: true }, a, a)).toEqual([]);
  expect(pick({ single: true, deselectInSingle: false }, a, a)).toEqual([a]);
});
