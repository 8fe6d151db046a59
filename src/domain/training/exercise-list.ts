import { tField } from "@/i18n/translate";
import { asArray, type Reply } from "../replies";
import {
  type ExerciseFilters,
  exerciseMatchesFilters,
  SOURCE_FAVORITES,
  SOURCE_PERFORMED,
} from "./exercise-filters";
import { recordsIn } from "./lists";
import type { Exercise, FavoriteExercise } from "./records";

// How the exercises of the library become the blocks and rows of a list.

export const VIEW_MODE_LIST = "list";
/** Two to a row. */
export const VIEW_MODE_GRID = "grid";
export type ExerciseViewMode = typeof VIEW_MODE_LIST | typeof VIEW_MODE_GRID;

/** An exercise of the library as lists know it: always with an id. */
export type ListedExercise = Exercise & { id: string };

/** In the order of the list, each once. */
export const uniqueExercisesById = (exercises: readonly Exercise[] | null | undefined): ListedExercise[] => {
  const byId = new Map<string, ListedExercise>();
  for (const exercise of recordsIn(exercises)) {
    const { id } = exercise;
    if (id && !byId.has(id)) byId.set(id, exercise as ListedExercise);
  }
  return [...byId.values()];
};

/** Merges pages without duplicates: an exercise may move to a later page between two requests. */
export const exercisesFromPages = (pages: readonly Reply<Exercise[]>[] = []): ListedExercise[] =>
  uniqueExercisesById(pages.flatMap((page) => asArray(page)));

export const exercisesOfFavorites = (reply: Reply<FavoriteExercise[]>): ListedExercise[] =>
  uniqueExercisesById(recordsIn(asArray(reply)).flatMap(({ exercise }) => exercise ?? []));

interface SourceSearch {
  favorites: readonly ListedExercise[];
  recent: readonly ListedExercise[];
  filters: ExerciseFilters;
  /** Part of the name in the given language, in any letter case. */
  text: string;
  language: string;
}

/** Searches the chosen sources locally, since these lists are complete on the device. */
export function exercisesOfSources({ favorites, recent, filters, text, language }: SourceSearch) {
  const { sources } = filters;
  const wanted = text.toLowerCase();
  return uniqueExercisesById([
    ...(sources.includes(SOURCE_FAVORITES) ? favorites : []),
    ...(sources.includes(SOURCE_PERFORMED) ? recent : []),
  ]).filter(
    (exercise) =>
      exerciseMatchesFilters(exercise, filters) &&
      tField(exercise.name, language).toLowerCase().includes(wanted),
  );
}

export interface ExercisePickerSection {
  key: "favorites" | "recent" | "all" | "results" | "source";
  title?: string;
  exercises: readonly ListedExercise[];
}

/** One row. Its key includes the section, since an exercise may be in several. */
export type ExercisePickerItem =
  | { type: "header"; key: string; title: string }
  | { type: "exercise"; key: string; exercise: ListedExercise }
  | { type: "pair"; key: string; exercises: readonly ListedExercise[] };

function rowsOf({ key, exercises }: ExercisePickerSection, viewMode: ExerciseViewMode): ExercisePickerItem[] {
  if (viewMode === VIEW_MODE_LIST)
    return exercises.map((exercise) => ({ type: "exercise", key: `${key}-${exercise.id}`, exercise }));
  return Array.from({ length: Math.ceil(exercises.length / 2) }, (_, index) => {
    const pair = exercises.slice(2 * index, 2 * index + 2);
    return { type: "pair", key: [key, ...pair.map(({ id }) => id)].join("-"), exercises: pair };
  });
}

export const itemsForSections = (
  sections: readonly ExercisePickerSection[],
  viewMode: ExerciseViewMode,
): ExercisePickerItem[] =>
  sections.flatMap((section) => {
    const rows = rowsOf(section, viewMode);
    const { key, title } = section;
    return title && rows.length > 0 ? [{ type: "header", key: `header-${key}`, title }, ...rows] : rows;
  });
