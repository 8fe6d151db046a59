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

/** All that the page of an exercise shows. What the opener knows shows at once, the library's record over it. */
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
