import { useMusculature } from "@/hooks/training/musculature";
import { TrainingRecoveryCard } from "../recovery/TrainingRecoveryCard";
import { DayFitnessSection } from "./DayFitnessSection";
import type { DaySessionCardProps } from "./DaySessionCard";
import { LastSessionLine } from "./LastSessionLine";

/** The training card of the Day tab. At its foot stands how rested the muscles are, once that is known. */
export function DayTraining(props: Omit<DaySessionCardProps, "footer" | "headerAction">) {
  const isRecoveryKnown = useMusculature().data !== undefined;
  return (
    <DayFitnessSection
      {...props}
      compact
      footer={isRecoveryKnown ? <TrainingRecoveryCard embedded subtitle={<LastSessionLine />} /> : null}
    />
  );
}
