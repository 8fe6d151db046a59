import { useState } from "react";
import { useWrite } from "@/hooks/core/write";
import { logWeight } from "@/hooks/day/measurement-days";
import { randomId } from "@/platform/random";
import { today } from "@/platform/today";
import { recordOfEntry } from "@/sync/changes/record-ids";
import { useSaveNotices } from "./use-save-notices";

/** Logs today's weight, and copies it to the profile. */
export function useLogWeight() {
  /** The measurement of a try whose profile update was refused: a retry updates it instead of adding another one. */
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
