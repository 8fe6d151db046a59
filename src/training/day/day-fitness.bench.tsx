import { useToday } from "@/platform/today";
import { Case, useCalls } from "@/ui/workbench/Case";
import { DayFitnessSection } from "./DayFitnessSection";
import { WorkoutPlansCard } from "./WorkoutPlansCard";

/** The weekly workout in its full form, which no screen shows yet. Somebody has to be signed in. */
export default function DayFitnessBench() {
  const calls = useCalls();
  const today = useToday();
  return (
    <>
      <Case name="full form">
        <DayFitnessSection selectedIso={today} isToday onStart={calls("onStart")} />
      </Case>
      <Case name="compact card">
        <WorkoutPlansCard compact hasCoach previewCount={2} />
      </Case>
    </>
  );
}
