import { asArray, unwrap } from "@/domain/replies";
import { exerciseName } from "@/domain/training/exercise-name";
import { historySessions } from "@/domain/training/exercise-statistics";
import type { Exercise } from "@/domain/training/records";
import {
  useExercise,
  useExerciseHistory,
  useFavoriteExercises,
  useToggleFavoriteExercise,
} from "@/hooks/training/exercises";
import { useI18n } from "@/i18n/provider";

/** The data of an exercise's page. The given fields show at once, and the library's record is merged over them. */
export function useExerciseDetail(given: Exercise) {
  const { t, locale } = useI18n();
  const { id = "" } = given;
  const record = useExercise(id);
  const history = useExerciseHistory(id);
  const favorites = useFavoriteExercises();
  const toggle = useToggleFavoriteExercise({ tellFailure: true });

  const exercise: Exercise = { ...given, ...unwrap(record.data) };
  const isFavorite = asArray(favorites.data).some(({ exerciseId }) => exerciseId === id);
  return {
    exercise,
    name: exerciseName(exercise, locale) || t("app.fitness.exerciseFallback"),
    sessions: historySessions(asArray(history.data), locale),
    isHistoryPending: history.isPending,
    isHistoryFailed: history.isError && history.data === undefined,
    retryHistory: () => history.refetch(),
    isFavorite,
    isFavoriteBusy: toggle.isPending,
    toggleFavorite: () => {
      if (!toggle.isPending) toggle.mutate({ exerciseId: id, isFavorite, exercise });
    },
  };
}
