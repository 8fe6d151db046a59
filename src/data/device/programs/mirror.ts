import { isoNow } from "@/platform/clock";
import { isDeviceOnline } from "@/platform/device-signals";
import { emitAppEvent } from "@/platform/events";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { getLocalDataOwner } from "../data-owner";
import { isLocalStorageMode } from "../storage-mode";

// A client whose programs live on the server has a copy of them here, to read and edit without a connection. These
// marks say how old the copy is and what of it the server doesn't know yet. What was deleted is kept for those, too, who
// keep their data on the device: the server still has it.

export const PROGRAM_MIRROR_STALE_EVENT = "korvane:program-mirror-stale";

const REFRESHED = "korvane.programMirror.";
const DIRTY = "korvane.programMirrorDirty.";
const DELETIONS = "korvane.programMirrorDeletions.";

export interface ProgramDeletion {
  kind: "program" | "routine";
  id: string;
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

/** Each edit has a mark of its own, so that a push can tell the edits it has sent from those made meanwhile. */
export const markProgramChangesUnsynced = (): void => write(DIRTY, String(Number(read(DIRTY) ?? 0) + 1));

/** What is unsent at this moment; hand it to `clearUnsyncedProgramChanges` once it has arrived. */
export const unsyncedProgramChanges = () => ({ edits: read(DIRTY), deletions: listProgramDeletions() });

let push: Promise<unknown> = Promise.resolve();

/** Has others wait while this sends what is unsent. */
export function notePush<Answer>(sending: Promise<Answer>): Promise<Answer> {
  push = sending.catch(() => undefined);
  return sending;
}

/** What was edited without a connection goes first: until it is sent, the server's answers lack it. */
export async function programPushEnded(): Promise<void> {
  if (isLocalStorageMode() || !isDeviceOnline() || !hasUnsyncedProgramChanges()) return;
  // The connection may be back since this very moment: then the push is about to begin.
  await new Promise((resolve) => setTimeout(resolve));
  await push;
}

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
export function rememberProgramDeletion(kind: ProgramDeletion["kind"], id: string | null | undefined): void {
  if (!id) return;
  const others = listProgramDeletions().filter((one) => one.kind !== kind || one.id !== id);
  write(DELETIONS, JSON.stringify([...others, { kind, id }]));
}

export function forgetProgramMirrorOf(owner: string | null | undefined): void {
  if (owner) for (const prefix of [REFRESHED, DIRTY, DELETIONS]) write(prefix, null, owner);
}

export const announceProgramMirrorStale = (): void => emitAppEvent(PROGRAM_MIRROR_STALE_EVENT);
