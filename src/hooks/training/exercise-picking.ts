import { useState } from "react";
import { asArray } from "@/domain/replies";
import { exerciseFilterOptions, toggleExercise } from "@/domain/training/exercise-choice";
import type { Exercise } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import type { ReadOptions } from "../core/read-options";
import { useDebouncedValue } from "../debounced-value";
import { type ExerciseParams, useExercises, useSearchExercises } from "./exercises";

export const useExerciseFilterOptions = (bodyParts?: readonly string[]) =>
  exerciseFilterOptions(useI18n().t, bodyParts);

/** The exercises picked, in the order of picking. */
export function useExerciseSelection(rules: { single?: boolean; deselectInSingle?: boolean } = {}) {
  const [picked, setPicked] = useState<readonly Exercise[]>([]);
  return {
    selectedIds: picked.map(({ id }) => id),
    toggleSelect: (exercise: Exercise) => setPicked((old) => toggleExercise(old, exercise, rules)),
    pickedExercises: () => picked,
    resetSelection: () => setPicked([]),
  };
}

interface ListOrSearch {
  enabled?: boolean;
  query: string;
  filterParams?: ExerciseParams;
  queryOptions?: ReadOptions;
}

// Ready for use: no screen needs it yet.
/** The library's list, or what is found once something has been typed. */
export function useExerciseListOrSearch({ enabled = true, query, filterParams, queryOptions }: ListOrSearch) {
  const debouncedQuery = useDebouncedValue(query.trim());
  const isSearch = debouncedQuery !== "";
  const list = useExercises(filterParams, { enabled: enabled && !isSearch, ...queryOptions });
  const search = useSearchExercises(
    { q: debouncedQuery, ...filterParams },
    { enabled: enabled && isSearch, ...queryOptions },
  );
  const activeQuery = isSearch ? search : list;
  return { debouncedQuery, activeQuery, exercises: asArray(activeQuery.data) };
}
