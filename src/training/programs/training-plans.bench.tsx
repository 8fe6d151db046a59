import { useState } from "react";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { NewWorkoutSheet } from "../own-workouts/NewWorkoutSheet";
import { WorkoutTemplatesSheet } from "../own-workouts/WorkoutTemplatesSheet";
import { SuggestSheet } from "./SuggestSheet";
import { TrainingPlanHost, type TrainingPlanHostProps } from "./TrainingPlanHost";

const OPENINGS: Record<string, Partial<TrainingPlanHostProps>> = {
  plan: {},
  "quick plan": { startMode: "quick" },
  "coached plan": { canCreatePrograms: false },
};

/** One's own training plan, in the ways in which it is opened. */
function Plans() {
  const calls = useCalls();
  const [opened, setOpened] = useState<string | null>(null);
  const [props, setProps] = useState<Partial<TrainingPlanHostProps>>({});
  const open = (name: string) => {
    setProps(OPENINGS[name] ?? {});
    setOpened(name);
  };
  return (
    <>
      {Object.keys(OPENINGS).map((name) => (
        <Button key={name} variant="tonal" onPress={() => open(name)}>
          {`open ${name}`}
        </Button>
      ))}
      <TrainingPlanHost
        {...props}
        open={opened !== null}
        onClose={() => setOpened(null)}
        onStartRoutine={({ name, exercises }) => calls("onStartRoutine")(name, exercises?.length)}
      />
    </>
  );
}

function Workouts() {
  const calls = useCalls();
  const [open, setOpen] = useState(false);
  const [editedId, setEditedId] = useState<string | null>(null);
  return (
    <>
      <Button variant="tonal" onPress={() => setOpen(true)}>
        open workouts
      </Button>
      <WorkoutTemplatesSheet
        open={open}
        onClose={() => setOpen(false)}
        onEdit={({ id }) => {
          setOpen(false);
          setEditedId(id ?? null);
        }}
        onOpenWorkout={({ name, exercises }) => calls("onOpenWorkout")(name, exercises?.length)}
      />
      <NewWorkoutSheet
        open={editedId !== null}
        routineId={editedId}
        onClose={() => setEditedId(null)}
        onSaved={({ name }) => calls("onSaved")(name)}
      />
    </>
  );
}

function Suggestions() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button variant="tonal" onPress={() => setOpen(true)}>
        open suggestions
      </Button>
      <SuggestSheet open={open} onClose={() => setOpen(false)} />
    </>
  );
}

/** What a client trains from. Somebody has to be signed in. */
export default function ProgramBench() {
  return (
    <>
      <Case name="plans" className="gap-8">
        <Plans />
      </Case>
      <Case name="workouts">
        <Workouts />
      </Case>
      <Case name="suggestions">
        <Suggestions />
      </Case>
    </>
  );
}
