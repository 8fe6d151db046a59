import { useState } from "react";
import { buildSessionExercises } from "@/domain/training/session";
import { withSetChanged } from "@/domain/training/session-edits";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { SessionFocusStack } from "./focus/SessionFocusStack";
import { WorkoutCompleteCelebration } from "./WorkoutCompleteCelebration";
import { WorkoutSummarySheet } from "./WorkoutSummarySheet";

const LONG = "single-leg Romanian deadlift with a dumbbell in each hand";
const row = (name: string, bodyPart: string, equipment = "dumbbell") => ({
  id: name,
  exerciseId: name,
  exercise: { id: name, name, bodyPart, equipment },
  sets: 3,
  reps: 10,
  weightKg: 102.5,
  restSeconds: 0,
});
const EXERCISES = withSetChanged(
  buildSessionExercises({
    exercises: [row(LONG, "upper legs"), row("pull up", "back", "body weight"), row(`${LONG} 2`, "chest")],
  }),
  LONG,
  1,
  { weightKg: "1.2.5", completed: true },
);
const BEFORE = new Map([[LONG, [{ weightKg: 102.5, reps: 12 }]]]);

const STATS = {
  title: LONG,
  durationSeconds: 3907,
  workoutDate: "2026-05-01T17:00:00.000Z",
  exercises: EXERCISES.map(({ exerciseId, bodyPart, secondaryMuscles, setRows }) => ({
    name: exerciseId,
    exerciseId,
    bodyPart,
    secondaryMuscles,
    setRows,
    previousBestOneRepMax: 10,
  })),
};

/** A workout in states that a demo account never reaches. */
export default function WorkoutSessionBench() {
  const calls = useCalls();
  const [index, setIndex] = useState(0);
  const [opened, setOpened] = useState<string | null>(null);
  const close = () => setOpened(null);
  return (
    <>
      <Case name="exercises" className="h-720">
        <SessionFocusStack
          exercises={EXERCISES}
          activeIndex={index}
          onChangeActiveIndex={setIndex}
          previousByExercise={BEFORE}
          onChangeSet={calls("onChangeSet")}
          onToggleSet={calls("onToggleSet")}
          onAddSet={calls("onAddSet")}
          onRemoveSet={calls("onRemoveSet")}
          onChangeExercise={calls("onChangeExercise")}
        />
      </Case>
      <Case name="celebration">
        <Button variant="tonal" onPress={() => setOpened("celebration")}>
          open celebration
        </Button>
        <WorkoutCompleteCelebration
          open={opened === "celebration"}
          setCount={96}
          durationLabel="1:05:07"
          busy={false}
          onFinish={close}
          onKeepGoing={close}
        />
      </Case>
      <Case name="summary">
        <Button variant="tonal" onPress={() => setOpened("summary")}>
          open summary
        </Button>
        <WorkoutSummarySheet open={opened === "summary"} onClose={close} stats={STATS} rating={7} offline />
      </Case>
    </>
  );
}
