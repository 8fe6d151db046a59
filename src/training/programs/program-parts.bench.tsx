import { useState } from "react";
import type { RoutineExercise } from "@/domain/training/records";
import { supersetLettersOf } from "@/domain/training/superset-links";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { CoverPickerSheet } from "./CoverPickerSheet";
import { type DayDetails, DayDetailsSheet } from "./DayDetailsSheet";
import type { EditedRow } from "./ExerciseRow";
import { ExerciseRowList } from "./ExerciseRowList";
import { ExerciseSetsSheet } from "./ExerciseSetsSheet";
import { ProgramShareBadge } from "./ProgramShareBadge";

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

function Cover() {
  const calls = useCalls();
  const [open, setOpen] = useState(false);
  const [cover, setCover] = useState<string | null>("/exercises/filter/chip_back.svg");
  const select = async (next: string | null) => {
    calls("onSelect")(next);
    await new Promise((done) => setTimeout(done, 1500));
    setCover(next);
    setOpen(false);
  };
  return (
    <>
      <Button variant="tonal" onPress={() => setOpen(true)}>
        choose a cover
      </Button>
      <CoverPickerSheet open={open} value={cover} onClose={() => setOpen(false)} onSelect={select} />
    </>
  );
}

function NewDay() {
  const calls = useCalls();
  const [open, setOpen] = useState(false);
  const next = (details: DayDetails) => {
    calls("onNext")(details);
    setOpen(false);
  };
  return (
    <>
      <Button variant="tonal" onPress={() => setOpen(true)}>
        describe a day
      </Button>
      <DayDetailsSheet open={open} defaultName="Day 4" onClose={() => setOpen(false)} onNext={next} />
    </>
  );
}

/** The parts and small sheets in which a training plan is put together. */
export default function ProgramsBench() {
  return (
    <>
      <Case name="sets" className="flex-row flex-wrap gap-8">
        <Sets />
      </Case>
      <Case name="cover" className="flex-row flex-wrap gap-8">
        <Cover />
      </Case>
      <Case name="new day" className="flex-row flex-wrap gap-8">
        <NewDay />
      </Case>
      <Case name="sharing" className="flex-row flex-wrap gap-8">
        {["pending_review", "published", "rejected"].map((status) => (
          <ProgramShareBadge key={status} program={{ visibility: "public", status }} viewerId="me" />
        ))}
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
