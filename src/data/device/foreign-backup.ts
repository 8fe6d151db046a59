import { isObject } from "@/domain/values";
import type { OwnedJob } from "./owned-job";
import { belongsTo, COLLECTIONS, type Collection, type DeviceRecord } from "./records";

// Converts a backup of one account to another. On the server each record has one owner: uploaded under its old id, it
// would be taken away from the original account.

const NAMES_OWNER = ["clientId", "userId", "ownerId", "createdById", "createdBy", "assignedToId"];

/** A program's sync state and sharing on the server, which don't apply to a copy of it. */
const OF_SYNC = [
  ...["local", "visibility", "status"],
  ...["serverId", "pulledAt", "knownVersion", "pulled", "sent", "listedBefore"],
  ...["pulledProgramId", "conflictCopyId", "copied", "isOrderDue", "canEdit"],
];

/** Foods and exercises are shared by all accounts, so they keep their ids. */
const SHARED = ["food", "exercise"];

/** Fields that name another record of the file. */
const REFERENCES = ["routineId", "programId", "measurementId"];
const REPEATED = ["routine", "program"];

const without = (record: Record<string, unknown>, fields: readonly string[]): Record<string, unknown> =>
  Object.fromEntries(Object.entries(record).filter(([field]) => !fields.includes(field)));

/** A program or day without its sync state. */
export const withoutSyncFields = (plan: DeviceRecord): DeviceRecord => without(plan, OF_SYNC);

interface Backup {
  ownerId?: string;
  collections: Partial<Record<Collection, DeviceRecord[]>>;
  photos?: Iterable<unknown> | AsyncIterable<unknown>;
  deletions?: unknown[];
}

/**
 * Converts a file to the new owner. Each new id is derived from the old one and the account, so that importing the same
 * file twice creates no duplicates.
 */
export function convertToOwner<File extends Backup>(file: File, owner: string): File {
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

  /** Programs count as created here, or the next refresh from the server would remove them. */
  const ownPlan = (plan: DeviceRecord) => ({
    ...withoutSyncFields(own(plan) as DeviceRecord),
    createdById: owner,
    ...(plan.assignedToId ? { assignedToId: owner } : {}),
    local: true,
  });
  async function* photos() {
    for await (const photo of file.photos ?? []) yield own(photo);
  }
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
    photos: photos(),
    // Tombstones of the other account's programs. They must not delete one that both accounts have.
    deletions: [],
  };
}

/** Repairs imports by older versions, which kept another account's workouts and check-ins under their old ids. */
export async function convertForeignLogs(job: OwnedJob): Promise<void> {
  for (const name of ["workoutLog", "measurement"] as const) {
    const foreign = (await job.entries(name)).filter(
      ([, record]) => record.id && !belongsTo(record, job.owner),
    );
    const { collections } = convertToOwner(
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
