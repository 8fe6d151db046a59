import { isObject } from "@/domain/values";
import type { OwnedJob } from "./owned-job";
import { belongsTo, COLLECTIONS, type Collection, type DeviceRecord } from "./records";

// Makes the backup of one account another's own. On the server each record has one owner: sent under its old id, it would
// be taken away from whoever made it.

const NAMES_OWNER = ["clientId", "userId", "ownerId", "createdById", "createdBy", "assignedToId"];

/** What syncing has noted on a program, and with whom the server shares it, says nothing about another copy of it. */
const OF_SYNC = [
  ...["local", "visibility", "status"],
  ...["serverId", "pulledAt", "knownVersion", "pulled", "sent", "listedBefore"],
  ...["pulledProgramId", "conflictCopyId", "isOrderDue", "canEdit"],
];

/** Foods and exercises belong to nobody's log: whoever repeats them names the same ones. */
const SHARED = ["food", "exercise"];

/** Fields that name another record of the file. */
const REFERENCES = ["routineId", "programId", "measurementId"];
const REPEATED = ["routine", "program"];

const without = (record: Record<string, unknown>, fields: readonly string[]): Record<string, unknown> =>
  Object.fromEntries(Object.entries(record).filter(([field]) => !fields.includes(field)));

/** A program or a day without what syncing has noted on it. */
export const withoutNotes = (plan: DeviceRecord): DeviceRecord => without(plan, OF_SYNC);

interface Backup {
  ownerId?: string;
  collections: Partial<Record<Collection, DeviceRecord[]>>;
  photos?: unknown[];
  deletions?: unknown[];
}

/**
 * The file as the new owner's. Each id is formed from the old one and the account, so that the same file brings nothing
 * twice.
 */
export function madeOwn<File extends Backup>(file: File, owner: string): File {
  const records = COLLECTIONS.flatMap((name) => file.collections[name] ?? []).filter(isObject);
  const ids = new Set(records.map(({ id }) => String(id)));
  const renamed = (id: unknown) =>
    (typeof id === "string" && id) || typeof id === "number"
      ? `${String(id).startsWith("local-") ? "" : "local-"}${id}-${owner}`
      : id;
  const followed = (id: unknown) => (ids.has(String(id)) ? renamed(id) : id);

  const own = (value: unknown, idOf = renamed): unknown => {
    if (Array.isArray(value)) return value.map((item) => own(item, idOf));
    if (!isObject(value)) return value;
    const fields = Object.entries(without(value, NAMES_OWNER)).map(([field, content]) => {
      if (field === "id" || field === "supersetGroupId") return [field, idOf(content)];
      if (REFERENCES.includes(field)) return [field, followed(content)];
      if (SHARED.includes(field)) return [field, own(content, (id) => id)];
      return [field, own(content, REPEATED.includes(field) ? followed : idOf)];
    });
    return Object.fromEntries(fields);
  };

  /** Programs count as made here, or they would go at the next look at the server's. */
  const ownPlan = (plan: DeviceRecord) => ({
    ...withoutNotes(own(plan) as DeviceRecord),
    createdById: owner,
    ...(plan.assignedToId ? { assignedToId: owner } : {}),
    local: true,
  });
  const { program, routine, ...logs } = file.collections;
  const collections = {
    ...(own(logs) as typeof logs),
    ...(program && { program: program.filter(isObject).map(ownPlan) }),
    ...(routine && { routine: routine.filter(isObject).map(ownPlan) }),
  };
  return {
    ...file,
    ownerId: owner,
    collections,
    photos: own(file.photos ?? []),
    // They name the other account's programs. One that both have stays here.
    deletions: [],
  };
}

/** Older versions kept the workouts and check-ins of such a backup under their old ids. */
export async function makeLogsOwn(job: OwnedJob): Promise<void> {
  for (const name of ["workoutLog", "measurement"] as const) {
    const foreign = (await job.entries(name)).filter(
      ([, record]) => record.id && !belongsTo(record, job.owner),
    );
    const { collections } = madeOwn(
      { collections: { [name]: foreign.map(([, record]) => record) } },
      job.owner,
    );
    const own = (collections[name] ?? []).map((record): [string, DeviceRecord] => [record.id ?? "", record]);
    await job.putAll(name, own);
    await job.removeAll(
      name,
      foreign.map(([key]) => key),
    );
  }
}
