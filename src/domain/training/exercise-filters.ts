import {
  EXERCISE_CARDIO_BODY_PART,
  expandEquipmentValues,
  HOME_EQUIPMENT_IDS,
  isHomeEquipment,
  isHomeFriendlyExercise,
  normalised,
} from "./exercise-taxonomy";
import type { Exercise } from "./records";

export const TRAINING_PLACE_GYM = "gym";
export const TRAINING_PLACE_HOME = "home";
export type TrainingPlace = typeof TRAINING_PLACE_GYM | typeof TRAINING_PLACE_HOME;

export const SOURCE_FAVORITES = "favorites";
/** What the person has done lately. */
export const SOURCE_PERFORMED = "performed";
export const EXERCISE_SOURCES = [SOURCE_FAVORITES, SOURCE_PERFORMED] as const;
export type ExerciseSource = (typeof EXERCISE_SOURCES)[number];

/** The filters of an exercise list; each array is in the order of selection. */
export interface ExerciseFilters {
  bodyParts: readonly string[];
  equipment: readonly string[];
  place: TrainingPlace;
  sources: readonly ExerciseSource[];
}

export const EMPTY_EXERCISE_FILTERS: ExerciseFilters = {
  bodyParts: [],
  equipment: [],
  place: TRAINING_PLACE_GYM,
  sources: [],
};

export const toggledValue = <Value>(values: readonly Value[], value: Value): Value[] =>
  values.includes(value) ? values.filter((held) => held !== value) : [...values, value];

export const isAtHome = ({ place }: ExerciseFilters): boolean => place === TRAINING_PLACE_HOME;

/** Switching to home removes gym equipment from the filters; switching back doesn't restore it. */
export const filtersWithPlace = (filters: ExerciseFilters, place: TrainingPlace): ExerciseFilters => ({
  ...filters,
  place,
  equipment: place === TRAINING_PLACE_HOME ? filters.equipment.filter(isHomeEquipment) : filters.equipment,
});

export const isEquipmentAvailable = (filters: ExerciseFilters, equipment: string): boolean =>
  !isAtHome(filters) || isHomeEquipment(equipment);

/** The equipment to request: at home everything that can be used there, unless some was chosen. */
export const requestedEquipment = (filters: ExerciseFilters): readonly string[] =>
  isAtHome(filters) && filters.equipment.length === 0 ? HOME_EQUIPMENT_IDS : filters.equipment;

export const chosenFilterCount = (filters: ExerciseFilters): number =>
  filters.bodyParts.length + filters.equipment.length + filters.sources.length + (isAtHome(filters) ? 1 : 0);

export const hasChosenFilters = (filters: ExerciseFilters): boolean => chosenFilterCount(filters) > 0;

type Values = string | readonly string[];

export interface ExerciseFilterParams {
  bodyPart?: string[];
  equipment?: string[];
}

const listOf = (values: Values): readonly string[] => (typeof values === "string" ? [values] : values);
const isCardioEquipment = (value: string) => ["cardio", "cardio machine"].includes(normalised(value));

/** The query parameters for the server, which lists cardio machines under a body part, not under their equipment. */
export function exerciseFilterParams(bodyParts: Values = [], equipment: Values = []): ExerciseFilterParams {
  const wanted = listOf(equipment);
  const others = wanted.filter((value) => !isCardioEquipment(value));
  const parts = listOf(bodyParts).filter(Boolean);
  if (others.length < wanted.length && !parts.includes(EXERCISE_CARDIO_BODY_PART))
    parts.push(EXERCISE_CARDIO_BODY_PART);
  return {
    ...(parts.length > 0 && { bodyPart: parts }),
    ...(others.length > 0 && { equipment: expandEquipmentValues(others) }),
  };
}

export const serverFilterParams = (filters: ExerciseFilters): ExerciseFilterParams =>
  exerciseFilterParams(filters.bodyParts, requestedEquipment(filters));

export const isHomeSuitable = (exercise: Exercise, filters: ExerciseFilters): boolean =>
  !isAtHome(filters) || isHomeFriendlyExercise(exercise, requestedEquipment(filters));

/**
 * Applies the server's filter locally, to lists that are complete on the device: favourites and recently done
 * exercises.
 */
export function exerciseMatchesFilters(exercise: Exercise, filters: ExerciseFilters): boolean {
  const { bodyPart, equipment } = serverFilterParams(filters);
  if (bodyPart && !bodyPart.includes(exercise.bodyPart ?? "")) return false;
  if (equipment && !equipment.includes(normalised(exercise.equipment))) return false;
  return isHomeSuitable(exercise, filters);
}
