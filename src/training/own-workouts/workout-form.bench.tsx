import { useTrainingPlanForm } from "@/hooks/training/training-plan-form";
import { Case, useCalls } from "@/ui/workbench/Case";
import { TrainingPlanForm, type TrainingPlanFormProps } from "./TrainingPlanForm";

const EXERCISES = [
  { id: "squat", name: "Goblet squat", bodyPart: "upper legs", equipment: "dumbbell" },
  {
    id: "deadlift",
    name: "Single-leg Romanian deadlift with a dumbbell in each hand",
    equipment: "dumbbell",
  },
];

function Edited(props: Partial<TrainingPlanFormProps>) {
  const calls = useCalls();
  const plan = useTrainingPlanForm({ open: true });
  return (
    <TrainingPlanForm
      form={plan.form}
      activeDay={plan.activeDay}
      activeRows={plan.activeRows}
      onActiveDayChange={plan.setActiveDay}
      onUpdateMeta={plan.updateMeta}
      onRenameDay={plan.renameDay}
      onAddDay={plan.addDay}
      onRemoveDay={plan.removeDay}
      onUpdateRow={plan.updateRow}
      onRemoveRow={plan.removeRow}
      onChangeExercise={calls("onChangeExercise")}
      onAddSet={plan.addSet}
      onUpdateSet={plan.updateSet}
      onRemoveSet={plan.removeSet}
      onAddExercise={() => plan.addExercises(EXERCISES)}
      onGenerateAi={calls("onGenerateAi")}
      onFinish={calls("onFinish")}
      {...props}
    />
  );
}

/** The form of a workout, in the ways in which it is laid out. */
export default function WorkoutFormBench() {
  return (
    <>
      <Case name="single" className="h-640">
        <Edited layout="single" hideMeta />
      </Case>
      <Case name="stepped">
        <Edited stepped />
      </Case>
      <Case name="plain">
        <Edited />
      </Case>
    </>
  );
}
