import { useState } from "react";
import type { Program } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { usePrograms } from "@/hooks/training/programs";
import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { ProgramDetailSheet } from "./ProgramDetailSheet";

/** One's programs, each in its sheet. Somebody has to be signed in. */
export default function ProgramBench() {
  const calls = useCalls();
  const programs = asArray(usePrograms().data as Program[]);
  const [programId, setProgramId] = useState("");
  const [open, setOpen] = useState(false);
  const show = (id: string) => {
    setProgramId(id);
    setOpen(true);
  };
  return (
    <Case name="programs" className="gap-8">
      {programs.map(({ id = "" }, index) => (
        <Button key={id} variant="tonal" onPress={() => show(id)}>
          {`program ${index + 1}`}
        </Button>
      ))}
      <ProgramDetailSheet
        open={open}
        programId={programId}
        onClose={() => setOpen(false)}
        onStartRoutine={({ name, exercises }) => calls("onStartRoutine")(name, exercises?.length)}
        onDeleted={() => setOpen(false)}
        switchablePrograms={programs}
        onSwitchProgram={setProgramId}
        onCreateProgram={calls("onCreateProgram")}
      />
    </Case>
  );
}
