import {
  buildLiveWorkoutActivityProps,
  findLiveWorkoutCurrentSet,
  LIVE_WORKOUT_ACTIONS,
  LIVE_WORKOUT_REST_EXTENSION_SECONDS,
  type LiveWorkoutState,
  predictLiveWorkoutInput,
} from "@/domain/training/live-card";
import { useRestTimer } from "@/hooks/training/rest-timer";
import { useI18n } from "@/i18n/provider";
import {
  showLiveWorkoutActivity,
  useLiveWorkoutActivity,
  useLiveWorkoutActivityActions,
} from "./live-activity";

interface LiveWorkoutCardProps
  extends Pick<LiveWorkoutState, "workoutName" | "exercises" | "activeExerciseIndex" | "startedAt"> {
  onToggleSet: (exerciseKey: string, setIndex: number) => void;
  onChangeActiveIndex: (index: number) => void;
}

/** Shows the workout outside the app, on a card of the system. Renders nothing itself. */
export function LiveWorkoutCard({ onToggleSet, onChangeActiveIndex, ...workout }: LiveWorkoutCardProps) {
  const { t, locale, isRtl } = useI18n();
  const rest = useRestTimer();
  const state: LiveWorkoutState = {
    ...workout,
    t,
    locale,
    isRightToLeft: isRtl,
    restEndsAt: rest.endsAt,
    restTotalSeconds: rest.totalSeconds,
    isResting: rest.status === "running",
  };
  const { exercises, activeExerciseIndex } = workout;

  const act = (action: string) => {
    const predicted = predictLiveWorkoutInput(state, action);
    const shown = predicted && buildLiveWorkoutActivityProps(predicted);
    if (shown) void showLiveWorkoutActivity(shown);
    if (action === LIVE_WORKOUT_ACTIONS.doneSet) {
      const set = findLiveWorkoutCurrentSet(exercises, activeExerciseIndex);
      if (!set) return;
      onChangeActiveIndex(set.exerciseIndex);
      onToggleSet(set.exerciseKey, set.setIndex);
    }
    if (action === LIVE_WORKOUT_ACTIONS.addRest) rest.extend(LIVE_WORKOUT_REST_EXTENSION_SECONDS);
    if (action === LIVE_WORKOUT_ACTIONS.skipRest) rest.skip();
    if (action === LIVE_WORKOUT_ACTIONS.nextExercise && predicted)
      onChangeActiveIndex(predicted.activeExerciseIndex);
  };

  useLiveWorkoutActivity(buildLiveWorkoutActivityProps(state));
  useLiveWorkoutActivityActions(true, act);
  return null;
}
