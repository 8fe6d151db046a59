import { useState } from "react";
import type { RoutineExercise } from "@/domain/records";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { ExerciseSetsSheet } from "./ExerciseSetsSheet";

const ROWS: Record<string, RoutineExercise> = {
  "falling reps": {
    exercise: { name: { en: "Barbell bench press", ar: "ضغط الصدر بالبار" } },
    restSeconds: 90,
    setRows: [12, 10, 8].map((reps, index) => ({ setNumber: index + 1, reps })),
  },
  "long name": {
    exercise: { name: "Single-leg Romanian deadlift with a dumbbell in each hand" },
    restSeconds: 45,
    sets: 4,
    reps: 8,
  },
};

function Sets() {
  const calls = useCalls();
  const [row, setRow] = useState<RoutineExercise | null>(null);
  const [busy, setBusy] = useState(false);
  const save = (changed: object) => {
    calls("onSave")(changed);
    setBusy(true);
    setTimeout(() => {
      setBusy(false);
      setRow(null);
    }, 1500);
  };
  return (
    <>
      {Object.entries(ROWS).map(([name, exercise]) => (
        <Button key={name} variant="tonal" onPress={() => setRow(exercise)}>
          {name}
        </Button>
      ))}
      <ExerciseSetsSheet row={row} busy={busy} onClose={() => setRow(null)} onSave={save} />
    </>
  );
}

/** The small sheets in which a training plan is put together. */
export default function ProgramsBench() {
  return (
    <Case name="sets" className="flex-row flex-wrap gap-8">
      <Sets />
    </Case>
  );
}
