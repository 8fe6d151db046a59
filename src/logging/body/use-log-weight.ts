import { useState } from "react";
import type { Measurement, NutritionProfile } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { isQueued } from "@/hooks/core/outbox-row";
import { useWrite } from "@/hooks/core/write";
import { useAddMeasurement, useUpdateMeasurement } from "@/hooks/day/measurements";
import { useUpsertNutritionProfile } from "@/hooks/nutrition/nutrition";
import { today } from "@/platform/today";
import { useSaveNotices } from "./use-save-notices";

const KEPT = [
  "heightCm",
  "ageYears",
  "gender",
  "activityLevel",
  "goal",
  "mealsPerDay",
  "snacksPerDay",
] as const satisfies readonly (keyof NutritionProfile)[];

/** The profile with a new weight. What it lacks stays out, or the server would take it for emptied. */
const withWeight = (profile: NutritionProfile | null, weightKg: number): NutritionProfile => ({
  weightKg,
  ...Object.fromEntries(
    KEPT.flatMap((field) => {
      const value = profile?.[field];
      return value === null || value === undefined ? [] : [[field, value]];
    }),
  ),
});

const idOf = (answer: unknown): string | null =>
  isQueued(answer) ? answer.outboxEntryId : (unwrap(answer as Reply<Measurement>)?.id ?? null);

/** Logs today's weight and takes it over into the profile. */
export function useLogWeight(profile: NutritionProfile | null) {
  const add = useAddMeasurement();
  const update = useUpdateMeasurement();
  const upsertProfile = useUpsertNutritionProfile();
  /** The measurement of a try whose profile was refused: the next try goes on with it. */
  const [storedId, setStoredId] = useState<string | null>(null);

  return useWrite(
    {
      write: async (weight: number) => {
        const measured = storedId
          ? await update.mutateAsync({ id: storedId, weight })
          : await add.mutateAsync({ date: today(), weight });
        if (!storedId) setStoredId(idOf(measured));
        const profiled = await upsertProfile.mutateAsync(withWeight(profile, weight));
        return isQueued(measured) ? measured : profiled;
      },
    },
    useSaveNotices("weight"),
  );
}
