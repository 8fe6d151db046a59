import { useMusculature } from "@/hooks/training/musculature";
import { TrainingRecoveryCard } from "../recovery/TrainingRecoveryCard";
import { DayFitnessSection, type DayFitnessSectionProps } from "./DayFitnessSection";
import { LastSessionLine } from "./LastSessionLine";

/** The training card of the Day tab. At its foot stands how rested the muscles are, once that is known. */
export function DayTraining(props: Omit<DayFitnessSectionProps, "footer" | "headerAction">) {
  const isRecoveryKnown = useMusculature().data !== undefined;
  return (
    <DayFitnessSection
      {...props}
      footer={isRecoveryKnown ? <TrainingRecoveryCard embedded subtitle={<LastSessionLine />} /> : null}
    />
  );
}
