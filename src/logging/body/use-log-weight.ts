import { useState } from "react";
import { ALONG_WITH_WEIGHT } from "@/domain/nutrition/profile-values";
import { idOfNew } from "@/hooks/core/id-of-new";
import { isQueued } from "@/hooks/core/outbox-row";
import { useWrite } from "@/hooks/core/write";
import { useAddMeasurement, useUpdateMeasurement } from "@/hooks/day/measurements";
import { useUpsertNutritionProfile } from "@/hooks/nutrition/nutrition";
import { today } from "@/platform/today";
import { useSaveNotices } from "./use-save-notices";

/** Logs today's weight and takes it over into the profile. */
export function useLogWeight() {
  const add = useAddMeasurement();
  const update = useUpdateMeasurement();
  const upsertProfile = useUpsertNutritionProfile();
  const notices = useSaveNotices("weight");
  /** The measurement of a try whose profile was refused: the next try goes on with it. */
  const [storedId, setStoredId] = useState<string | null>(null);

  return useWrite(
    {
      write: async (weight: number) => {
        const measured = storedId
          ? await update.mutateAsync({ id: storedId, weight })
          : await add.mutateAsync({ date: today(), weight });
        if (!storedId) setStoredId(idOfNew(measured));
        const profiling = upsertProfile.mutateAsync({
          change: { weightKg: weight },
          along: ALONG_WITH_WEIGHT,
        });
        if (!isQueued(measured)) return profiling;
        // It waits behind the measurement; nobody has to wait for both.
        profiling.catch(notices.onError);
        return measured;
      },
    },
    notices,
  );
}
