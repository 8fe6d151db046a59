import { isoNow } from "@/platform/clock";
import { emitAppEvent } from "@/platform/events";
import { isDeviceOnline } from "@/platform/lifecycle/device-signals";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { getLocalDataOwner } from "../data-owner";
import { isGenuineNetworkError } from "../failure-kinds";
import { isLocalStorageMode } from "../storage-mode";

// State of the mirror: its age, a dirty flag for unsynced edits, and tombstones of deleted programs. Tombstones are
// kept in device-only mode too, since the server still has the programs.

export const PROGRAM_MIRROR_STALE_EVENT = "korvane:program-mirror-stale";
export const PROGRAM_PUSH_EVENT = "korvane:push-programs";
export const PROGRAM_PUSH_ENDED_EVENT = "korvane:program-push-ended";

const REFRESHED = "korvane.programMirror.";
const DIRTY = "korvane.programMirrorDirty.";
const DELETIONS = "korvane.programMirrorDeletions.";

export interface ProgramDeletion {
  kind: "program" | "routine";
  id: string;
  /** The program to which a day belonged. */
  programId?: string;
}

function read(prefix: string, owner = getLocalDataOwner()): string | null {
  return owner ? readDeviceItem(prefix + owner) : null;
}

function write(prefix: string, value: string | null, owner = getLocalDataOwner()): void {
  if (owner) writeDeviceItem(prefix + owner, value);
}

export const isBrowserOnline = (): boolean => isDeviceOnline();

/** Offline: programs are read and edited in the mirror. */
export const isOfflineProgramWorkspace = (): boolean => !isLocalStorageMode() && !isDeviceOnline();

export const programMirrorRefreshedAt = (): string | null => read(REFRESHED);
export const markProgramMirrorRefreshed = (): void => write(REFRESHED, isoNow());
export const isProgramMirrorReady = (): boolean => Boolean(programMirrorRefreshedAt());

export const hasUnsyncedProgramChanges = (): boolean =>
  read(DIRTY) !== null || listProgramDeletions().length > 0;

/** Of unsynced changes: whether their push is due, in flight, or has failed without a response. */
let isPushOwed = false;

/** A counter, so that a push can tell the edits it has sent from those made meanwhile. */
export function markProgramChangesUnsynced(): void {
  write(DIRTY, String(Number(read(DIRTY) ?? 0) + 1));
  if (!isDeviceOnline()) isPushOwed = true;
}

/** Snapshot of what is unsent; pass it to `clearUnsyncedProgramChanges` once it has arrived. */
export const unsyncedProgramChanges = () => ({ edits: read(DIRTY), deletions: listProgramDeletions() });

/** Timeout for reads that can fall back to the mirror. */
const LONGEST_WAIT_MS = 2000;

let push: Promise<unknown> = Promise.resolve();
let pushOrLate = push;

/** Registers a push, for reads to wait for. */
export function notePush<Answer>(sending: Promise<Answer>): Promise<Answer> {
  isPushOwed = true;
  push = sending.catch((error) => {
    isPushOwed = isGenuineNetworkError(error);
  });
  void push.then(() => emitAppEvent(PROGRAM_PUSH_ENDED_EVENT));
  pushOrLate = Promise.race([push, new Promise((late) => setTimeout(late, LONGEST_WAIT_MS))]);
  return sending;
}

const whileUnsent = async (end: () => Promise<unknown>): Promise<void> => {
  if (isLocalStorageMode() || !isDeviceOnline() || !hasUnsyncedProgramChanges()) return;
  // If the connection has only just come back, the push starts in the next tick.
  await new Promise((resolve) => setTimeout(resolve));
  await end();
};

/** Waits for the push of offline edits: before it, server responses lack them. */
export const programPushEnded = (): Promise<void> => whileUnsent(() => push);

/** The same with a timeout, for reads that can fall back to the mirror. */
export const programPushEndedOrLate = (): Promise<void> => whileUnsent(() => pushOrLate);

/** Starts a push, unless one is in flight, and waits for its end. Never rejects: afterwards, changes may be unsent. */
export async function pushPrograms(): Promise<void> {
  emitAppEvent(PROGRAM_PUSH_EVENT);
  await programPushEnded();
  // What was edited meanwhile goes with the next one.
  await programPushEnded();
}

/**
 * Whether the mirror is read and edited instead of the server: offline, and then until a push has been answered. After
 * a refusal or a server error, only for records created here: the server doesn't know them, and after a move there may
 * be no others.
 */
export const isMirrorInUse = ({ isMadeHere }: { isMadeHere: boolean }): boolean =>
  (hasUnsyncedProgramChanges() && isMadeHere) ||
  (isProgramMirrorReady() && (isOfflineProgramWorkspace() || (hasUnsyncedProgramChanges() && isPushOwed)));

/** Marks the changes in `sent` as synced. Without an argument, clears the flag and all tombstones, sent or not. */
export function clearUnsyncedProgramChanges(sent?: ReturnType<typeof unsyncedProgramChanges>): void {
  if (!sent || read(DIRTY) === sent.edits) write(DIRTY, null);
  forgetProgramDeletions((sent?.deletions ?? listProgramDeletions()).map(({ id }) => id));
}

/** Removes the tombstones of records that the server has deleted too, or that were restored here. */
export function forgetProgramDeletions(ids: readonly string[]): void {
  const left = listProgramDeletions().filter(({ id }) => !ids.includes(id));
  write(DELETIONS, left.length > 0 ? JSON.stringify(left) : null);
}

export function listProgramDeletions(): ProgramDeletion[] {
  try {
    const list: unknown = JSON.parse(read(DELETIONS) ?? "[]");
    return Array.isArray(list) ? list : [];
  } catch {
    return [];
  }
}

/** Stores a tombstone for a program or routine deleted here, by its server id. */
export function rememberProgramDeletion(
  kind: ProgramDeletion["kind"],
  id: string | null | undefined,
  programId?: string | null,
): void {
  if (!id) return;
  const others = listProgramDeletions().filter((deletion) => deletion.kind !== kind || deletion.id !== id);
  write(DELETIONS, JSON.stringify([...others, { kind, id, ...(programId && { programId }) }]));
}

export function forgetProgramMirrorOf(owner: string | null | undefined): void {
  if (owner) for (const prefix of [REFRESHED, DIRTY, DELETIONS]) write(prefix, null, owner);
}

export const announceProgramMirrorStale = (): void => emitAppEvent(PROGRAM_MIRROR_STALE_EVENT);
