import { useMusculature } from "@/hooks/training/musculature";
import { TrainingRecoveryCard } from "../recovery/TrainingRecoveryCard";
import { DayFitnessSection } from "./DayFitnessSection";
import type { DaySessionCardProps } from "./DaySessionCard";
import { LastSessionLine } from "./LastSessionLine";

/** The training card of the Day tab. Its footer shows how rested the muscles are, once that is loaded. */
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
