import { haveSameEntries } from "@/domain/entered";
import { type Reply, unwrap } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { isoNow } from "@/platform/clock";
import { serially } from "../../serially";
import { changedAt } from "../edit-times";
import { type OwnedJob, ownedJob } from "../owned-job";
import {
  type Content,
  type DeviceProgram,
  type DeviceRoutine,
  exercisesForServer,
  latestOf,
  type NotContent,
  type WeekField,
  weekLayoutOf,
} from "./server-programs";

// Sync state of a program or routine on the device. Some conditions are easily confused:
// - new: created here, and not yet on the server (`isNew`);
// - touched: modified since the last sync, perhaps only reordered (`isTouched`);
// - edited: the content differs from the last synced snapshot (not `matchesSnapshot`);
// - uploaded: created here and complete on the server, but still under its local id (`uploadedIdOf`).
// `day-order.ts` decides whether the order of a program's days has to be sent.

export type Kind = "program" | "routine";
export type ProgramOrRoutine = DeviceProgram | DeviceRoutine;

/** The server may normalise exercises. */
const isSame = (field: string, a: unknown, b: unknown): boolean =>
  JSON.stringify(a ?? null) === JSON.stringify(b ?? null) ||
  (field === "exercises" && haveSameEntries("routine", { exercises: a }, { exercises: b }));

/** Sent only on creation. */
type Whose = "isTemplate" | "assignedToId";

/** The fields of `content` that differ from a snapshot. */
export const changedFields = (content: Content, snapshot: Content = {}): Content =>
  Object.fromEntries(
    Object.entries(content).filter(([field, value]) => !isSame(field, value, snapshot[field])),
  );

/** The fields of a routine that a push overwrites. */
export const contentOf = (routine: DeviceRoutine) =>
  ({
    name: routine.name,
    description: routine.description,
    coverImage: routine.coverImage,
    ...weekLayoutOf(routine),
    exercises: exercisesForServer(routine.exercises),
  }) satisfies Record<Exclude<keyof Routine, NotContent | WeekField | Whose>, unknown>;

/** Ownership, and fields that the server sets. `visibility` changes only online. */
type NotDetails =
  | "id"
  | "visibility"
  | "status"
  | "createdById"
  | "createdBy"
  | "canEdit"
  | "routines"
  | "_count"
  | "createdAt"
  | "updatedAt"
  | "local";

/** The fields of a program that a push overwrites. */
const detailsOf = ({ title, description, coverImage }: DeviceProgram) =>
  ({ title, description, coverImage }) satisfies Record<Exclude<keyof Program, NotDetails>, unknown>;

/** The fields that a push overwrites. */
export const contentIn = (kind: Kind, record: ProgramOrRoutine): Content =>
  kind === "program" ? detailsOf(record as DeviceProgram) : contentOf(record as DeviceRoutine);

/**
 * Marks a record as in sync, with a snapshot (`pulled`) to detect later edits on either side. With a slow phone clock
 * `updatedAt` lies in the future, which must not count as a local edit.
 */
export const asSynced = <Item extends ProgramOrRoutine>(kind: Kind, record: Item, at = isoNow()): Item => ({
  ...record,
  pulledAt: latestOf(at, record.updatedAt),
  knownVersion: record.updatedAt ?? null,
  pulled: contentIn(kind, record),
});

/** Merges sync fields into the stored record, keeping edits made meanwhile. */
export const saveSyncFields = (job: OwnedJob, kind: Kind, id: string, fields: object): Promise<void> =>
  serially(`${kind} ${id}`, async () => {
    const record = await job.get<object>(kind, id);
    if (record) await job.put(kind, id, { ...record, ...fields });
  });

/** Older than any edit. */
export const NEVER = new Date(0).toISOString();

/**
 * Marks the edits in `record` as synced. One made during the upload stays unsent, and won't conflict with our own
 * version.
 */
export async function markSynced(
  job: OwnedJob,
  kind: Kind,
  record: ProgramOrRoutine,
  { content = {}, answer }: { content?: Content; answer?: Reply<{ updatedAt?: string }> } = {},
): Promise<void> {
  const version = unwrap(answer)?.updatedAt ?? null;
  await serially(`${kind} ${record.id}`, async () => {
    const current = await job.get<ProgramOrRoutine>(kind, record.id);
    if (!current) return;
    const isUnchanged = current.updatedAt === record.updatedAt;
    await job.put(kind, record.id, {
      ...current,
      knownVersion: version,
      pulled: { ...record.pulled, ...content },
      sent: undefined,
      pulledAt: isUnchanged ? latestOf(isoNow(), version, record.updatedAt) : (current.pulledAt ?? NEVER),
    });
  });
}

/** Removes a record from the mirror that was deleted on the server. A program's days stay, as standalone workouts. */
export async function removeFromMirror(kind: Kind, id: string): Promise<void> {
  const job = ownedJob();
  await job.remove(kind, id);
  for (const day of await job.list<DeviceRoutine>("routine"))
    if (day.programId === id)
      await saveSyncFields(job, "routine", day.id, {
        programId: null,
        pulledProgramId: null,
        orderInProgram: null,
      });
}

/** Created here, and not yet on the server. */
export const isNew = ({ local, serverId }: ProgramOrRoutine): boolean => Boolean(local) && !serverId;

/** Modified here since the last sync, even if only reordered. False for a record that was never synced. */
export const isTouched = ({ updatedAt, pulledAt }: ProgramOrRoutine): boolean =>
  Boolean(updatedAt && pulledAt && updatedAt > pulledAt);

export const isNewOrTouched = (record: ProgramOrRoutine): boolean => isNew(record) || isTouched(record);

/**
 * Whether the content still equals the last synced snapshot. `isTouched` may be wrong here: on a phone with a slow
 * clock, older versions stored a `pulledAt` before the server's `updatedAt`.
 */
export const matchesSnapshot = (kind: Kind, record: ProgramOrRoutine): boolean => {
  const { pulled } = record;
  return (
    pulled !== undefined &&
    Object.entries(contentIn(kind, record)).every(([field, value]) => isSame(field, value, pulled[field]))
  );
};

/**
 * The server id of a record created here, once its content is uploaded; null before. After that only the order of the
 * days is pending. The record may have been deleted on the server since.
 */
export const uploadedIdOf = (kind: Kind, record: ProgramOrRoutine): string | null => {
  const isSent = !isTouched(record) || (!record.sent && matchesSnapshot(kind, record));
  return (record.pulledAt && isSent && record.serverId) || null;
};

/**
 * Detects a conflict: someone else has changed fields that a push would overwrite. A new `updatedAt` alone is no proof,
 * since deleting a program or reordering its days changes it too, and the clocks can't be compared. The same edit on
 * both sides is no conflict: after a failed push, the app shows the server's version, and people repeat their edits.
 */
export function changedElsewhere(serverRoutine: DeviceRoutine, routine: DeviceRoutine): boolean {
  if (!serverRoutine.updatedAt || serverRoutine.updatedAt === routine.knownVersion) return false;
  const knownContents: (Content | undefined)[] = [routine.pulled, routine.sent, contentOf(routine)];
  const isKnown = ([field, value]: [string, unknown]) =>
    knownContents.some((content) => content && isSame(field, content[field], value));
  return !Object.entries(contentOf(serverRoutine)).every(isKnown);
}

/**
 * Merges field by field: returns the fields edited here. Those edited on the server, too, are left out if the last edit
 * of the whole record was made there: single fields have no time.
 */
export function editsOf(kind: Kind, record: ProgramOrRoutine, serverRecord: ProgramOrRoutine): Content {
  const serverContent = contentIn(kind, serverRecord);
  // Older versions kept no snapshot of days they created on the server, and may not have sent the exercises.
  const isUnfilled =
    record.listedBefore && Array.isArray(serverContent.exercises) && serverContent.exercises.length === 0;
  const { pulled = isUnfilled ? serverContent : undefined, sent = {}, knownVersion } = record;
  const lastEdit = changedAt({ updatedAt: record.updatedAt ?? record.createdAt });
  const isServerLater = serverRecord.updatedAt !== knownVersion && changedAt(serverRecord) > lastEdit;
  const isToSend = ([field, value]: [string, unknown]) => {
    if (isSame(field, value, serverContent[field])) return false;
    if (field in sent && isSame(field, sent[field], serverContent[field])) return true;
    if (pulled && isSame(field, value, pulled[field])) return false;
    return !isServerLater || (pulled !== undefined && isSame(field, pulled[field], serverContent[field]));
  };
  return Object.fromEntries(Object.entries(contentIn(kind, record)).filter(isToSend));
}
