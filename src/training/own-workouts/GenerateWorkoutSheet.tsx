import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import {
  type GeneratedWorkout,
  readGeneratedWorkout,
  type WorkoutWishes,
  workoutRequest,
} from "@/domain/training/generated-workout";
import type { Exercise } from "@/domain/training/records";
import { useGenerateWorkout } from "@/hooks/training/generated-workout";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Dialog } from "@/ui/Dialog";
import { toast } from "@/ui/notices/toast";
import { StepFlow } from "@/ui/StepFlow";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";
import { ExercisePickerSheet } from "./ExercisePickerSheet";
import { GeneratedExercises } from "./GeneratedExercises";
import { EquipmentStep, MusclesStep } from "./WorkoutWishSteps";

export interface GenerateWorkoutSheetProps {
  open: boolean;
  onClose: () => void;
  onAdd: (exercises: Exercise[], options: { replace: boolean; sets: number }) => void;
  defaultBodyPart?: string | null;
  /** How many exercises there are already: they can be kept or replaced. */
  existingCount?: number;
}

/** Generates a workout from the library, for the chosen muscles and equipment. */
export function GenerateWorkoutSheet(props: GenerateWorkoutSheetProps) {
  const { opening } = useRetainedValue(props.open);
  return <GenerateForm key={`${opening} ${props.defaultBodyPart ?? ""}`} {...props} />;
}

const NO_WISHES: WorkoutWishes = { bodyParts: [], atHome: false, equipment: [] };
const NOTHING: GeneratedWorkout = { exercises: [], setsPerExercise: 3, fromCache: false };

function GenerateForm({
  open,
  onClose,
  onAdd,
  defaultBodyPart,
  existingCount = 0,
}: GenerateWorkoutSheetProps) {
  const { t } = useI18n();
  const [wishes, setWishes] = useState<WorkoutWishes>({
    ...NO_WISHES,
    bodyParts: defaultBodyPart ? [defaultBodyPart] : [],
  });
  const [workout, setWorkout] = useState(NOTHING);
  const [step, setStep] = useState(0);
  const [replacedIndex, setReplacedIndex] = useState<number | null>(null);
  const [isAsking, setIsAsking] = useState(false);
  const { mutateAsync: generate, isPending: busy } = useGenerateWorkout();
  const { exercises } = workout;

  // Discards the exercises that were generated for the old wishes.
  const changeWishes = (changed: Partial<WorkoutWishes>) => {
    setWishes((old) => ({ ...old, ...changed }));
    setWorkout(NOTHING);
  };
  const pickExercises = async () => {
    try {
      setWorkout(readGeneratedWorkout(await generate(workoutRequest(wishes))));
    } catch (error) {
      toast.error(failureText(error, t("app.workout.generateError")));
      throw error;
    }
  };
  const edit = (change: (exercises: Exercise[]) => Exercise[]) =>
    setWorkout((old) => ({ ...old, exercises: change(old.exercises), fromCache: false }));
  const replaceExercise = (exercise: Exercise) => {
    if (exercise.id)
      edit((old) => old.map((present, index) => (index === replacedIndex ? exercise : present)));
  };
  const addToWorkout = (replace: boolean) => {
    setIsAsking(false);
    onAdd(exercises, { replace, sets: workout.setsPerExercise });
    onClose();
  };

  const steps = [
    {
      key: "muscles",
      label: t("app.workout.stepMuscles"),
      content: (
        <MusclesStep
          wishes={wishes}
          busy={busy}
          onChange={changeWishes}
          onClear={() => changeWishes(NO_WISHES)}
        />
      ),
      canAdvance: wishes.bodyParts.length > 0,
    },
    {
      key: "equipment",
      label: t("app.workout.stepEquipment"),
      content: <EquipmentStep wishes={wishes} busy={busy} onChange={changeWishes} />,
      nextLabel: t(busy ? "app.workout.generating" : "app.workout.generateAction"),
      onNext: pickExercises,
    },
    {
      key: "review",
      label: t("app.workout.stepReview"),
      content: (
        <GeneratedExercises
          workout={workout}
          busy={busy}
          onExchange={setReplacedIndex}
          onRemove={(removed) => edit((old) => old.filter((_, index) => index !== removed))}
        />
      ),
      canAdvance: exercises.length > 0,
      nextLabel: t("app.workout.addToWorkout"),
      onNext: async () => (existingCount > 0 ? setIsAsking(true) : addToWorkout(false)),
    },
  ];

  return (
    <>
      <Sheet open={open} onClose={onClose} locked={busy} tall scrollable={false}>
        <SheetHead title={t("app.workout.generateTitle")} onClose={onClose} disabled={busy} />
        <StepFlow steps={steps} index={step} onIndexChange={setStep} busy={busy} />
      </Sheet>
      <ExercisePickerSheet
        open={open && replacedIndex !== null && !busy}
        title={t("plans.changeExercise")}
        defaultBodyPart={exercises[replacedIndex ?? -1]?.bodyPart || wishes.bodyParts[0]}
        onPick={replaceExercise}
        onClose={() => setReplacedIndex(null)}
      />
      <Dialog
        open={open && isAsking}
        onClose={() => setIsAsking(false)}
        title={t("app.workout.replaceConfirmTitle")}
        actions={
          <View className="w-full gap-8">
            <Button variant="contained" color="error" fullWidth onPress={() => addToWorkout(true)}>
              {t("app.workout.replaceConfirmReplace")}
            </Button>
            <Button variant="outlined" fullWidth onPress={() => addToWorkout(false)}>
              {t("app.workout.replaceConfirmKeep")}
            </Button>
            <Button variant="text" color="inherit" fullWidth onPress={() => setIsAsking(false)}>
              {t("cancel")}
            </Button>
          </View>
        }
      >
        <Text tone="secondary">{t("app.workout.replaceConfirmBody", { count: existingCount })}</Text>
      </Dialog>
    </>
  );
}
