import { EMPTY_EXERCISE_FILTERS, type ExerciseFilters } from "./exercise-filters";
import {
  exercisesFromPages,
  exercisesOfFavorites,
  exercisesOfSources,
  itemsForSections,
  type ListedExercise,
} from "./exercise-list";

const exercise = (id: string, more: Partial<ListedExercise> = {}): ListedExercise => ({ id, ...more });
const idsOf = (exercises: readonly ListedExercise[]) => exercises.map(({ id }) => id).join("");

test("an exercise on two pages is listed once, and one without an id not at all", () => {
  const pages = [
    { data: [exercise("a"), exercise("b")] },
    { data: [exercise("b"), {}, exercise("c")] },
    null,
  ];
  expect(idsOf(exercisesFromPages(pages))).toBe("abc");
  expect(exercisesFromPages(undefined)).toEqual([]);
  const favorites = [{ exerciseId: "gone" }, { exerciseId: "a", exercise: exercise("a") }];
  expect(idsOf(exercisesOfFavorites({ data: favorites }))).toBe("a");
});

const squat = exercise("s", { name: { en: "Squat", de: "Kniebeuge" }, bodyPart: "upper legs" });
const press = exercise("p", { name: { en: "Bench press", de: "Bankdrücken" }, bodyPart: "chest" });
const fly = exercise("f", { name: { en: "Fly" }, bodyPart: "chest" });

test.each<[Partial<ExerciseFilters>, string, string]>([
  [{ sources: ["favorites"] }, "", "ps"],
  [{ sources: ["performed"] }, "", "fsp"],
  [{ sources: ["performed", "favorites"] }, "", "psf"],
  [{ sources: ["performed"], bodyParts: ["chest"] }, "", "fp"],
  [{ sources: ["favorites"] }, "DRÜCK", "p"],
  [{ sources: ["favorites"] }, "bench", ""],
])("of the sources, %j with %p finds %p", (filters, text, ids) => {
  const found = exercisesOfSources({
    favorites: [press, squat],
    recent: [fly, squat, press],
    filters: { ...EMPTY_EXERCISE_FILTERS, ...filters },
    text,
    language: "de",
  });
  expect(idsOf(found)).toBe(ids);
});

test("sections become rows: a title where something stands below it, keys that never meet", () => {
  const sections = [
    { key: "favorites", title: "Favorites", exercises: [squat] },
    { key: "recent", title: "Recent", exercises: [] },
    { key: "all", title: "All", exercises: [squat, press, fly] },
  ] as const;
  expect(itemsForSections(sections, "list").map(({ key }) => key)).toEqual([
    "header-favorites",
    "favorites-s",
    "header-all",
    "all-s",
    "all-p",
    "all-f",
  ]);
  expect(itemsForSections(sections, "grid").map(({ key }) => key)).toEqual([
    "header-favorites",
    "favorites-s",
    "header-all",
    "all-s-p",
    "all-f",
  ]);
});
