import { useState } from "react";
import { recordOfEntry } from "@/hooks/core/arrivals";
import { useWrite } from "@/hooks/core/write";
import { logWeight } from "@/hooks/day/measurement-days";
import { randomId } from "@/platform/random";
import { today } from "@/platform/today";
import { useSaveNotices } from "./use-save-notices";

/** Logs today's weight and takes it over into the profile. */
export function useLogWeight() {
  /** The measurement of a try whose profile was refused: the next try goes on with it. */
  const [storedId, setStoredId] = useState<string>();

  return useWrite(
    {
      write: async (weight: number) => {
        const entryId = randomId("outbox");
        try {
          return await logWeight({ date: today(), weight, entryId, storedId });
        } catch (error) {
          setStoredId((before) => before ?? recordOfEntry(entryId));
          throw error;
        }
      },
    },
    useSaveNotices("weight"),
  );
}
