import { useState } from "react";
import type { Program } from "@/domain/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { useProgram, usePrograms } from "@/hooks/training/programs";
import { Case, useCalls } from "@/ui/workbench/Case";
import { ProgramDayEditor } from "./ProgramDayEditor";
import { ProgramDayTabs } from "./ProgramDayTabs";

/** The days of one's first program. Somebody has to be signed in. */
export default function ProgramDayBench() {
  const calls = useCalls();
  const programId = asArray(usePrograms().data as Program[])[0]?.id ?? "";
  const program = unwrap(useProgram(programId).data as Reply<Program>);
  const days = program?.routines ?? [];
  const [chosenId, setChosenId] = useState<string | null>(null);
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const day = days.find(({ id }) => id === chosenId) ?? days[0];
  if (!day) return null;
  return (
    <Case name="day" className="gap-12">
      <ProgramDayTabs
        days={days}
        activeDayId={day.id}
        canEdit={program?.canEdit === true}
        busy={false}
        onSelect={setChosenId}
        onAddDay={calls("onAddDay")}
        onOpenDayMenu={() => setIsMenuOpen(true)}
      />
      <ProgramDayEditor
        key={day.id}
        programId={programId}
        day={day}
        canEdit={program?.canEdit === true}
        dayCount={days.length}
        dayIndex={days.indexOf(day)}
        dayMenuOpen={isMenuOpen}
        onCloseDayMenu={() => setIsMenuOpen(false)}
        onDayChanged={setChosenId}
        onMoveDay={calls("onMoveDay")}
      />
    </Case>
  );
}
