import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef, useState } from "react";
import { queryKeys } from "@/data/server/query-keys";
import {
  type SupplementPlanChanges,
  supplementPlanChanges,
  withSupplementPlanChanges,
} from "@/domain/nutrition/supplement-plan-changes";
import {
  entriesFromPlanRows,
  entriesToPayload,
  type SupplementPlanEntry,
} from "@/domain/nutrition/supplement-timings";
import { listNamed } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import {
  useAddPlanSupplement,
  usePlanSupplements,
  useRemovePlanSupplement,
} from "@/hooks/nutrition/plan-supplements";
import { untilRefetched } from "@/sync/cache/refresh";

/** The signed-in client's supplement plan while it is edited: the server's, with what they have changed. */
export function useSupplementPlan(open: boolean) {
  const client = useQueryClient();
  const clientId = useCurrentUser()?.id ?? "";
  const planQuery = usePlanSupplements(null, { enabled: open });
  const { mutateAsync: add } = useAddPlanSupplement();
  const { mutateAsync: remove } = useRemovePlanSupplement();
  const [changes, setChanges] = useState<SupplementPlanChanges | null>(null);
  const [isSaving, setIsSaving] = useState(false);
  const latest = useRef(changes);
  useEffect(() => {
    latest.current = changes;
  }, [changes]);

  const saved = entriesFromPlanRows(listNamed(planQuery.data, "supplements"));
  const entries = changes ? withSupplementPlanChanges(saved, changes) : saved;

  /** Sends the requests in sequence; after a failure, what was stored by then stays. */
  const send = async (): Promise<void> => {
    // Compared again: another phone, or an earlier try, may have stored some of the changes.
    const { put, removed } = supplementPlanChanges(saved, entries);
    for (const entry of entriesToPayload(put)) await add({ clientId, ...entry });
    for (const supplementId of removed) await remove({ clientId, supplementId });
    // Waits for the refetch, since the card behind the sheet shows the same query.
    await untilRefetched(client, [queryKeys.planSupplementsAll]);
  };

  return {
    planQuery,
    entries,
    edit: (edited: readonly SupplementPlanEntry[]) => setChanges(supplementPlanChanges(saved, edited)),
    drop: () => setChanges(null),
    isEdited: changes !== null,
    isSaving,
    /** Returns whether all edits are saved: false if editing went on meanwhile. */
    save: async (): Promise<boolean> => {
      setIsSaving(true);
      try {
        await send();
        return latest.current === changes;
      } finally {
        setIsSaving(false);
      }
    },
  };
}
