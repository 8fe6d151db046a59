import { isEnteredAlike } from "@/domain/entered";
import type { Program, Routine } from "@/domain/training/records";
import { isoNow } from "@/platform/clock";
import { serially } from "@/platform/serially";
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
  weekOf,
} from "./server-programs";

// What was changed in a program or a day here, and what of that the server has. Three things look alike:
// - it was touched: since the two agreed it was changed somehow, perhaps only moved (`isTouched`);
// - it was edited: it holds something else than the server had (not `isAsPulled`);
// - it has arrived, though it was made here, and still bears its own id (`arrivedAs`).
// Whether the days of a program are to be put into another order there says `order.ts`.

export type Kind = "program" | "routine";
export type Synced = DeviceProgram | DeviceRoutine;

/** The server may write an exercise in its own way. */
const isSame = (field: string, a: unknown, b: unknown): boolean =>
  JSON.stringify(a ?? null) === JSON.stringify(b ?? null) ||
  (field === "exercises" && isEnteredAlike("routine", { exercises: a }, { exercises: b }));

/** Said once, when the routine is made. */
type Whose = "isTemplate" | "assignedToId";

/** All of a routine that a push writes over. */
export const contentOf = (routine: DeviceRoutine) =>
  ({
    name: routine.name,
    description: routine.description,
    coverImage: routine.coverImage,
    ...weekOf(routine),
    exercises: exercisesForServer(routine.exercises),
  }) satisfies Record<Exclude<keyof Routine, NotContent | WeekField | Whose>, unknown>;

/** Whose it is, and what the server says of it. With whom it is shared is sent only with a connection. */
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

/** All of a program that a push writes over. */
const detailsOf = ({ title, description, coverImage }: DeviceProgram) =>
  ({ title, description, coverImage }) satisfies Record<Exclude<keyof Program, NotDetails>, unknown>;

/** All that a push writes over. */
export const contentIn = (kind: Kind, record: Synced): Content =>
  kind === "program" ? detailsOf(record as DeviceProgram) : contentOf(record as DeviceRoutine);

/**
 * Marks a copy as what the server has, whose content tells later what was edited here, and what there. On a slow phone
 * its last change may seem to lie ahead: it is no edit made here.
 */
export const asCopied = <Item extends Synced>(kind: Kind, record: Item, at = isoNow()): Item => ({
  ...record,
  pulledAt: latestOf(at, record.updatedAt),
  knownVersion: record.updatedAt ?? null,
  pulled: contentIn(kind, record),
});

/** Changes the notes on a record, whatever was edited in it meanwhile. */
export const note = (job: OwnedJob, kind: Kind, id: string, notes: object): Promise<void> =>
  serially(`${kind} ${id}`, async () => {
    const record = await job.get<object>(kind, id);
    if (record) await job.put(kind, id, { ...record, ...notes });
  });

/** Removes the copy of what the server has deleted. The days of a program stay there, and belong to none. */
export async function removeCopy(kind: Kind, id: string): Promise<void> {
  const job = ownedJob();
  await job.remove(kind, id);
  for (const day of await job.list<DeviceRoutine>("routine"))
    if (day.programId === id)
      await note(job, "routine", day.id, { programId: null, pulledProgramId: null, orderInProgram: null });
}

/** Changed here since the two agreed, be it only in its place among the days of its program. */
export const isTouched = ({ updatedAt, pulledAt }: Synced): boolean =>
  Boolean(updatedAt && pulledAt && updatedAt > pulledAt);

/**
 * Nothing was edited in a copy that still holds what the server had, whatever its times say: older versions took the
 * clock of a slow phone for the server's.
 */
export const isAsPulled = (kind: Kind, record: Synced): boolean => {
  const { pulled } = record;
  return (
    pulled !== undefined &&
    Object.entries(contentIn(kind, record)).every(([field, value]) => isSame(field, value, pulled[field]))
  );
};

/**
 * The id on the server of what was made here, once all that was entered in it has arrived; null before. From then on it
 * only waits for the order of the days. Somebody may have deleted it there since.
 */
export const arrivedAs = (kind: Kind, record: Synced): string | null => {
  const isSent = !isTouched(record) || (!record.sent && isAsPulled(kind, record));
  return (record.pulledAt && isSent && record.serverId) || null;
};

/**
 * Somebody else has changed what a push would write over. Another version alone doesn't tell: there is one, too, when a
 * program is deleted here, or its days change their places. This clock says nothing about the server's.
 */
export function changedElsewhere(
  server: DeviceRoutine,
  { knownVersion, pulled, sent }: DeviceRoutine,
): boolean {
  if (!server.updatedAt || server.updatedAt === knownVersion) return false;
  const isKnown = ([field, value]: [string, unknown]) =>
    [pulled, sent].some((known) => known && isSame(field, known[field], value));
  return !Object.entries(contentOf(server)).every(isKnown);
}

/**
 * What of a record goes to the server: each field that was edited here, unless somebody else has edited the same one
 * there, and later.
 */
export function editsOf(kind: Kind, ours: Synced, theirs: Synced): Content {
  const there = contentIn(kind, theirs);
  // Older versions noted nothing of a day that they had made there, and may not have sent its exercises yet.
  const isUnfilled = ours.listedBefore && Array.isArray(there.exercises) && there.exercises.length === 0;
  const { pulled = isUnfilled ? there : undefined, sent = {}, knownVersion } = ours;
  const lastEdit = changedAt({ updatedAt: ours.updatedAt ?? ours.createdAt });
  const isLater = theirs.updatedAt !== knownVersion && changedAt(theirs) > lastEdit;
  const isToSend = ([field, value]: [string, unknown]) => {
    if (isSame(field, value, there[field])) return false;
    if (field in sent && isSame(field, sent[field], there[field])) return true;
    if (pulled && isSame(field, value, pulled[field])) return false;
    return !isLater || (pulled !== undefined && isSame(field, pulled[field], there[field]));
  };
  return Object.fromEntries(Object.entries(contentIn(kind, ours)).filter(isToSend));
}
