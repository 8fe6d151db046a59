import { useState } from "react";
import type { Exercise } from "@/domain/training/records";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { ExerciseDetailSheet } from "./ExerciseDetailSheet";

// What an opener knows of them; the rest comes from the server, so somebody has to be signed in.
const EXERCISES: Record<string, Exercise> = {
  squat: {
    id: "exercise-dumbbell-goblet-squat",
    name: { en: "dumbbell goblet squat" },
    equipment: "dumbbell",
  },
  press: { id: "exercise-barbell-bench-press", name: { en: "barbell bench press" } },
  cardio: { id: "exercise-stationary-bike-run", name: { en: "stationary bike run" } },
  unknown: { id: "exercise-nowhere" },
};

/** One exercise's own page, with and without the offer to add it. */
export default function ExerciseDetailBench() {
  const calls = useCalls();
  const [opened, setOpened] = useState<Exercise | null>(null);
  const [canAdd, setCanAdd] = useState(false);
  const open = (exercise: Exercise, adds: boolean) => {
    setOpened(exercise);
    setCanAdd(adds);
  };
  return (
    <>
      {Object.entries(EXERCISES).map(([name, exercise]) => (
        <Case key={name} name={name} className="flex-row gap-8">
          <Button variant="tonal" onPress={() => open(exercise, false)}>
            {`See ${name}`}
          </Button>
          <Button variant="tonal" onPress={() => open(exercise, true)}>
            {`Add ${name}`}
          </Button>
        </Case>
      ))}
      <ExerciseDetailSheet
        open={opened !== null}
        exercise={opened}
        onClose={() => setOpened(null)}
        onAdd={canAdd ? calls("onAdd") : null}
      />
    </>
  );
}
