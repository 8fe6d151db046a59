import { isoNow } from "@/platform/clock";
import { isDeviceOnline } from "@/platform/device-signals";
import { emitAppEvent } from "@/platform/events";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { getLocalDataOwner } from "../data-owner";
import { isGenuineNetworkError } from "../failure-kinds";
import { isLocalStorageMode } from "../storage-mode";

// A client whose programs live on the server has a copy of them here, to read and edit without a connection. These
// marks say how old the copy is and what of it the server doesn't know yet. What was deleted is kept for those, too, who
// keep their data on the device: the server still has it.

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

/** Programs are read and edited in the copy now. */
export const isOfflineProgramWorkspace = (): boolean => !isLocalStorageMode() && !isDeviceOnline();

export const programMirrorRefreshedAt = (): string | null => read(REFRESHED);
export const markProgramMirrorRefreshed = (): void => write(REFRESHED, isoNow());
export const isProgramMirrorReady = (): boolean => Boolean(programMirrorRefreshedAt());

export const hasUnsyncedProgramChanges = (): boolean =>
  read(DIRTY) !== null || listProgramDeletions().length > 0;

/** A push is about due or under way, or nobody has answered it. */
let isPushOwed = false;

/** Each edit has a mark of its own, so that a push can tell the edits it has sent from those made meanwhile. */
export function markProgramChangesUnsynced(): void {
  write(DIRTY, String(Number(read(DIRTY) ?? 0) + 1));
  if (!isDeviceOnline()) isPushOwed = true;
}

/** What is unsent at this moment; hand it to `clearUnsyncedProgramChanges` once it has arrived. */
export const unsyncedProgramChanges = () => ({ edits: read(DIRTY), deletions: listProgramDeletions() });

/** Whoever has something to show waits no longer for a push. */
const LONGEST_WAIT_MS = 2000;

let push: Promise<unknown> = Promise.resolve();
let pushOrLate = push;

/** Has others wait while this sends what is unsent. */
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
  // The connection may be back since this very moment: then the push is about to begin.
  await new Promise((resolve) => setTimeout(resolve));
  await end();
};

/** What was edited without a connection goes first: until it is sent, the server's answers lack it. */
export const programPushEnded = (): Promise<void> => whileUnsent(() => push);

/** The same for whoever can show the copy. */
export const programPushEndedOrLate = (): Promise<void> => whileUnsent(() => pushOrLate);

/** Has a push begin now, unless one is under way, and ends with it. */
export async function pushPrograms(): Promise<void> {
  emitAppEvent(PROGRAM_PUSH_EVENT);
  await programPushEnded();
  // What was edited meanwhile goes with the next one.
  await programPushEnded();
}

/**
 * Whether the copy is read and edited in place of the server: without a connection, and after that until a push has been
 * answered. What the server has refused keeps nothing else here, but it doesn't know what was made here. After a move that
 * may be all there is.
 */
export const isCopyInUse = ({ isMadeHere }: { isMadeHere: boolean }): boolean =>
  (hasUnsyncedProgramChanges() && isMadeHere) ||
  (isProgramMirrorReady() && (isOfflineProgramWorkspace() || (hasUnsyncedProgramChanges() && isPushOwed)));

/** Forgets what has been sent, or everything if nothing is named. */
export function clearUnsyncedProgramChanges(sent?: ReturnType<typeof unsyncedProgramChanges>): void {
  if (!sent || read(DIRTY) === sent.edits) write(DIRTY, null);
  forgetProgramDeletions((sent?.deletions ?? listProgramDeletions()).map(({ id }) => id));
}

/** What has been deleted on the server, too, or is here again. */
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

/** Keeps that a program or routine of the server was deleted here, by its id there. */
export function rememberProgramDeletion(
  kind: ProgramDeletion["kind"],
  id: string | null | undefined,
  programId?: string | null,
): void {
  if (!id) return;
  const others = listProgramDeletions().filter((one) => one.kind !== kind || one.id !== id);
  write(DELETIONS, JSON.stringify([...others, { kind, id, ...(programId && { programId }) }]));
}

export function forgetProgramMirrorOf(owner: string | null | undefined): void {
  if (owner) for (const prefix of [REFRESHED, DIRTY, DELETIONS]) write(prefix, null, owner);
}

export const announceProgramMirrorStale = (): void => emitAppEvent(PROGRAM_MIRROR_STALE_EVENT);
