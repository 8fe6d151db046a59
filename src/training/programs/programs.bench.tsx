import { useState } from "react";
import type { RoutineExercise } from "@/domain/records";
import { supersetLettersOf } from "@/domain/training/superset-links";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import type { EditedRow } from "./ExerciseRow";
import { ExerciseRowList } from "./ExerciseRowList";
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

const DAY: EditedRow[] = [
  { ...ROWS["falling reps"], id: "press", supersetGroupId: "pair" },
  { ...ROWS["long name"], id: "deadlift", supersetGroupId: "pair" },
  {
    id: "squat",
    exercise: { name: "Goblet squat", bodyPart: "upper legs", equipment: "dumbbell" },
    sets: 3,
    reps: 10,
  },
  { id: "plank", exercise: { name: "Plank", bodyPart: "waist" }, sets: 3, restSeconds: 30 },
];

function Rows({ canEdit }: { canEdit: boolean }) {
  const calls = useCalls();
  const [rows, setRows] = useState(DAY);
  const reorder = async (ids: string[]) => {
    calls("onReorder")(ids);
    setRows(ids.flatMap((id) => rows.filter((row) => row.id === id)));
  };
  return (
    <ExerciseRowList
      rows={rows}
      letters={supersetLettersOf(rows)}
      canEdit={canEdit}
      isDragEnabled={canEdit}
      isActionBusy={false}
      onReorder={reorder}
      onEdit={calls("onEdit")}
      onReplace={calls("onReplace")}
      onToggleSuperset={calls("onToggleSuperset")}
      onRemove={calls("onRemove")}
    />
  );
}

/** The parts and small sheets in which a training plan is put together. */
export default function ProgramsBench() {
  return (
    <>
      <Case name="sets" className="flex-row flex-wrap gap-8">
        <Sets />
      </Case>
      <Case name="rows">
        <Rows canEdit={false} />
      </Case>
      <Case name="edited rows">
        <Rows canEdit />
      </Case>
    </>
  );
}
