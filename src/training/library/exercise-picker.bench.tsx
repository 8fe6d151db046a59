import { useState } from "react";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { ExercisePickerPage } from "./ExercisePickerPage";
import type { ExercisePickerProps } from "./picker/ExercisePicker";

const OPENINGS: Record<string, Partial<ExercisePickerProps>> = {
  add: {},
  replace: {
    isSingle: true,
    title: "Replace exercise",
    initialBodyParts: ["chest"],
    excludeExerciseId: "exercise-barbell-bench-press",
  },
  "own label": { saveLabel: (count) => `Put ${count} into “Push day”` },
  busy: { busy: true },
};

/** The library's page in the ways in which it is opened. Somebody has to be signed in. */
export default function ExercisePickerBench() {
  const report = useCalls();
  const [opened, setOpened] = useState<string | null>(null);
  return (
    <>
      {Object.entries(OPENINGS).map(([name, props]) => (
        <Case key={name} name={name}>
          <Button variant="tonal" onPress={() => setOpened(name)}>
            {`open ${name}`}
          </Button>
          <ExercisePickerPage
            {...props}
            open={opened === name}
            onCancel={() => {
              report("onCancel")();
              setOpened(null);
            }}
            onSave={(exercises) => {
              report("onSave")(...exercises.map(({ id }) => id));
              setOpened(null);
            }}
          />
        </Case>
      ))}
    </>
  );
}
