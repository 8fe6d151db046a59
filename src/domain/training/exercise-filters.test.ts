import {
  chosenFilterCount,
  EMPTY_EXERCISE_FILTERS,
  type ExerciseFilters,
  exerciseFilterParams,
  exerciseMatchesFilters,
  filtersWithPlace,
  isEquipmentAvailable,
  serverFilterParams,
  toggledValue,
} from "./exercise-filters";
import type { Exercise } from "./records";

const filters = (changes: Partial<ExerciseFilters> = {}): ExerciseFilters => ({
  ...EMPTY_EXERCISE_FILTERS,
  ...changes,
});

const AT_HOME = [
  "body weight",
  "bodyweight",
  "none",
  "dumbbell",
  "kettlebell",
  "band",
  "resistance band",
  "stability ball",
  "medicine ball",
  "bosu ball",
  "wheel roller",
  "roller",
];

test.each<[Partial<ExerciseFilters>, number, object]>([
  [{}, 0, {}],
  [{ sources: ["favorites", "performed"] }, 2, {}],
  [{ place: "home" }, 1, { equipment: AT_HOME }],
  [{ place: "home", equipment: ["band"] }, 2, { equipment: ["band", "resistance band"] }],
  [{ equipment: ["cardio"] }, 1, { bodyPart: ["cardio"] }],
  [{ equipment: ["cardio"], bodyParts: ["cardio"] }, 2, { bodyPart: ["cardio"] }],
  [
    { bodyParts: ["chest"], equipment: [" CARDIO Machine", "dumbbell"] },
    3,
    { bodyPart: ["chest", "cardio"], equipment: ["dumbbell"] },
  ],
])("%j are %d filters and ask for %j", (chosen, count, params) => {
  expect(chosenFilterCount(filters(chosen))).toBe(count);
  expect(serverFilterParams(filters(chosen))).toEqual(params);
});

test("a single value is as good as a list", () => {
  expect(exerciseFilterParams("back", "rope")).toEqual({ bodyPart: ["back"], equipment: ["rope"] });
});

test("switching to home removes the gym's equipment for good", () => {
  const gym = filters({ equipment: ["barbell", "dumbbell"] });
  const home = filtersWithPlace(gym, "home");
  expect(home.equipment).toEqual(["dumbbell"]);
  expect(filtersWithPlace(home, "gym")).toEqual(filters({ equipment: ["dumbbell"] }));
  expect(gym.equipment).toHaveLength(2);
  expect([gym, home].map((at) => isEquipmentAvailable(at, "barbell"))).toEqual([true, false]);
  expect(isEquipmentAvailable(home, "Dumbbell ")).toBe(true);
});

test("a value selected twice is removed, and then added at the end", () => {
  expect(toggledValue(["back", "chest"], "chest")).toEqual(["back"]);
  expect(toggledValue(["back", "chest"], "waist")).toEqual(["back", "chest", "waist"]);
});

const chestOrCardio = { bodyParts: ["chest"], equipment: ["cardio"] };

test.each<[Exercise, Partial<ExerciseFilters>, boolean]>([
  [{ equipment: "BODY weight " }, { equipment: ["body weight"] }, true],
  [{ bodyPart: "Chest" }, { bodyParts: ["chest"] }, false],
  [{ bodyPart: "cardio", equipment: "stationary bike" }, chestOrCardio, true],
  [{ bodyPart: "chest" }, chestOrCardio, true],
  [{ bodyPart: "back" }, chestOrCardio, false],
  [{ name: "Squat" }, { place: "home" }, false],
  [{ equipment: "body weight", name: "Squat" }, { place: "home" }, true],
  [{ equipment: "body weight", name: "Pull-up" }, { place: "home" }, false],
  [{ equipment: "body weight", name: "Pull-up" }, {}, true],
])("%j under %j: %p", (exercise, chosen, matches) => {
  expect(exerciseMatchesFilters(exercise, filters(chosen))).toBe(matches);
});
