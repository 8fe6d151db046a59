import { withoutNotes } from "../foreign-backup";
import { syncedServerIds } from "../outbox";
import type { OwnedJob } from "../owned-job";
import type { DeviceRecord } from "../records";
import { editTime } from "./sync";

// A backup has programs and their days as they once were. Since then the server may have given them other ids, and have
// seen later versions of them.

/** Gives those that were made here, and have been on the server since, the ids that it has given them. */
export async function underServerIds(job: OwnedJob): Promise<(plan: DeviceRecord) => DeviceRecord> {
  const serverIds = await syncedServerIds();
  const here = new Set<unknown>();
  for (const kind of ["program", "routine"] as const)
    for (const [id] of await job.entries(kind)) here.add(id);
  const idNow = <Id>(id: Id) => (here.has(id) ? id : (serverIds.get(String(id)) ?? id));
  return (plan) => {
    const id = idNow(plan.id);
    const programId = "programId" in plan && { programId: idNow(plan.programId) };
    return { ...(id === plan.id ? plan : withoutNotes(plan)), id, ...programId };
  };
}

/** What a backup changes is an edit made here. Else the server's version would win at the next move. */
export const asEdited = (plan: DeviceRecord, held: DeviceRecord & { pulledAt?: string }): DeviceRecord => ({
  ...held,
  ...withoutNotes(plan),
  updatedAt: editTime(held),
});
