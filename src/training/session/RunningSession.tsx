import { useEffect, useRef, useState } from "react";
import { type TextInput, View } from "react-native";
import { clamp, roundTo } from "@/domain/numbers";
import { previousSetRows } from "@/domain/training/exercise-history";
import { exerciseName } from "@/domain/training/exercise-name";
import { buildSessionExercises, type SessionRoutine } from "@/domain/training/session";
import {
  exerciseIndexToResume,
  hasTypedValues,
  unreadableExerciseIndex,
  withExerciseSwapped,
  withoutHiddenWeights,
} from "@/domain/training/session-edits";
import { sessionTotals } from "@/domain/training/set-maths";
import { formatDuration } from "@/domain/training/workout-format";
import { useRecentWorkouts } from "@/hooks/training/recent-workouts";
import { restControls } from "@/hooks/training/rest-timer";
import { type BegunSession, useForgottenSession, useSessionKeeper } from "@/hooks/training/session-draft";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { focusForTyping } from "@/platform/keyboard/keyboard";
import { liveActivityService } from "@/platform/live-activity";
import { LinearProgress } from "@/ui/LinearProgress";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { ExercisePickerSheet } from "../own-workouts/ExercisePickerSheet";
import { SessionFocusStack } from "./focus/SessionFocusStack";
import { LiveWorkoutCard } from "./LiveWorkoutCard";
import type { WorkoutSessionOutcome } from "./outcome";
import { SessionFooter } from "./SessionFooter";
import { useExerciseSwap } from "./use-exercise-swap";
import { useFinishWorkout } from "./use-finish-workout";
import { useSessionSets } from "./use-session-sets";
import { WorkoutCompleteCelebration } from "./WorkoutCompleteCelebration";

/** How many workouts are searched for "last time". */
const WORKOUTS_BEFORE = 30;
/**
 * After the last set of an exercise the app opens the next one by itself. For this long, a tap on "Next exercise" still
 * means that one.
 */
const AUTO_OPEN_GRACE_MS = 1200;

export interface RunningSessionProps {
  /** False while its page closes. */
  open: boolean;
  clientId: string;
  routine: SessionRoutine;
  title: string;
  begun: BegunSession;
  onSaving: (isSaving: boolean) => void;
  /** Called to leave without saving: no set was checked, or the workout is too old to be resumed. */
  onLeave: () => void;
  onFinished: (outcome: WorkoutSessionOutcome) => void;
}

/** A workout in progress. Every change is stored in a draft on the phone. */
export function RunningSession({
  open,
  clientId,
  routine,
  title,
  begun,
  onSaving,
  onLeave,
  onFinished,
}: RunningSessionProps) {
  const { t, locale } = useI18n();
  const [{ activeIndex, autoOpenedAt }, setPlace] = useState(() => ({
    activeIndex: exerciseIndexToResume(begun.exercises),
    autoOpenedAt: Number.NEGATIVE_INFINITY,
  }));
  const setActiveIndex = (index: number) =>
    setPlace({ activeIndex: index, autoOpenedAt: Number.NEGATIVE_INFINITY });
  const goToExercise = (index: number) => {
    const isOpenAlready = index > activeIndex && performance.now() - autoOpenedAt < AUTO_OPEN_GRACE_MS;
    if (!isOpenAlready) setActiveIndex(index);
  };
  const [celebration, setCelebration] = useState({ isOpen: false, doneAt: 0 });
  const endCelebration = () => setCelebration((last) => ({ ...last, isOpen: false }));
  const sets = useSessionSets(begun, {
    onExerciseDone: (index) => {
      const autoOpened = { activeIndex: index + 1, autoOpenedAt: performance.now() };
      // Not if another exercise has been opened meanwhile.
      setPlace((last) => (last.activeIndex === index ? autoOpened : last));
    },
    onAllDone: () => setCelebration({ isOpen: true, doneAt: now() }),
  });
  const { trained, setExercises } = sets;
  const { exercises, startedAt } = trained;
  const lastIndex = exercises.length - 1;
  const exercisesToSave = withoutHiddenWeights(exercises);
  const { volumeKg, loggedSets, plannedSets } = sessionTotals(exercisesToSave);
  const recent = useRecentWorkouts(WORKOUTS_BEFORE);
  // A snapshot at the tap on "Finish workout": saving adds this workout to the list, but "last time" must stay the same
  // until the page has closed.
  const [logsBefore, setLogsBefore] = useState<typeof recent.logs | null>(null);
  const isEnding = logsBefore !== null;
  const logs = logsBefore ?? recent.logs;
  const previousByExercise = new Map(
    exercises.map(({ exerciseId }) => [exerciseId, previousSetRows(logs, exerciseId)]),
  );
  const swap = useExerciseSwap(exercises, (key, picked) =>
    setExercises((all) => withExerciseSwapped(all, key, picked, exerciseName(picked, locale))),
  );

  const draft = useSessionKeeper({ clientId, routine }, begun);
  useEffect(() => draft.change(trained), [draft, trained]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a tick waits for no pause, for Android may end the app right after it
  useEffect(() => void draft.flush(), [draft, loggedSets]);
  useEffect(() => {
    if (!open) void draft.flush();
  }, [draft, open]);

  // Once this page has closed, `ForgottenWorkoutQuestion` asks about the workout.
  useForgottenSession(begun, trained, () => {
    if (open && !isEnding) onLeave();
  });

  const unreadable = useRef<TextInput>(null);
  const [focusRequests, setFocusRequests] = useState(0);
  // In an effect, as the exercise with that field has to be rendered first.
  useEffect(() => {
    if (focusRequests > 0) focusForTyping(unreadable.current);
  }, [focusRequests]);

  const store = useFinishWorkout({ clientId, routine, title, draft });
  const finish = async () => {
    if (isEnding) return;
    sets.cancelSteps();
    endCelebration();
    if (loggedSets === 0) {
      if (hasTypedValues(exercises, buildSessionExercises(routine)))
        toast.error(t("app.workoutSession.needSets"));
      return onLeave();
    }
    const unreadableIndex = unreadableExerciseIndex(exercisesToSave);
    if (unreadableIndex >= 0) {
      setActiveIndex(unreadableIndex);
      setFocusRequests((count) => count + 1);
      return;
    }
    setLogsBefore(logs);
    onSaving(true);
    const outcome = await store({ ...trained, exercises: exercisesToSave });
    onSaving(false);
    if (!outcome) return setLogsBefore(null);
    restControls.end();
    onFinished(outcome);
  };

  return (
    <>
      {open && liveActivityService() ? (
        <LiveWorkoutCard
          workoutName={title}
          exercises={exercises}
          activeExerciseIndex={activeIndex}
          startedAt={startedAt}
          onToggleSet={sets.toggleSet}
          onChangeActiveIndex={setActiveIndex}
        />
      ) : null}
      <LinearProgress
        height={3}
        value={Math.min(100, roundTo(20 + (80 * loggedSets) / Math.max(1, plannedSets)))}
      />
      {/* No changes while the workout is being saved. */}
      <View className="flex-1" pointerEvents={isEnding ? "none" : "auto"}>
        {exercises.length > 0 ? (
          <SessionFocusStack
            exercises={exercises}
            activeIndex={activeIndex}
            onChangeActiveIndex={(index) => goToExercise(clamp(index, 0, lastIndex))}
            previousByExercise={previousByExercise}
            onChangeSet={sets.changeSet}
            onToggleSet={sets.toggleSet}
            onAddSet={sets.addSet}
            onRemoveSet={sets.removeSet}
            onChangeExercise={swap.ask}
            unreadable={unreadable}
          />
        ) : (
          <View className="flex-1 items-center justify-center">
            <Text tone="secondary">{t("app.workoutSession.empty")}</Text>
          </View>
        )}
      </View>
      <SessionFooter
        startedAt={startedAt}
        volumeKg={volumeKg}
        loggedSets={loggedSets}
        plannedSets={plannedSets}
        isSaving={isEnding}
        onNext={activeIndex < lastIndex ? () => goToExercise(activeIndex + 1) : undefined}
        onFinish={finish}
      />
      <ExercisePickerSheet title={t("plans.changeExercise")} {...swap.picker} />
      <WorkoutCompleteCelebration
        open={open && celebration.isOpen}
        setCount={loggedSets}
        durationLabel={formatDuration((celebration.doneAt - startedAt) / 1000)}
        busy={isEnding}
        onFinish={finish}
        onKeepGoing={endCelebration}
      />
    </>
  );
}
