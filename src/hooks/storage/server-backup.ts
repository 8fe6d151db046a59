import {
  exportLocalData,
  type ImportCounts,
  importLocalData,
  type LocalExportFile,
  type Replacement,
  whatImportReplaces,
} from "@/data/device/export-file";
import { jsonPieces } from "@/data/device/json-pieces";
import { isBackupKnown, rememberBackup } from "@/data/device/known-backups";
import { ownedJob } from "@/data/device/owned-job";
import { PlainError } from "@/data/device/plain-error";
import { readImportLeft, resumeImport } from "@/data/device/storage-move";
import { backup } from "@/data/server/endpoints/backup";
import { type Reply, unwrap } from "@/domain/replies";
import { translateOutsideReact } from "@/i18n/locale";
import { openText, sealText } from "@/platform/cipher";
import type { SealedText } from "@/platform/sealed-text";

export type BackupEnvelope = SealedText;

/** Asks before something is replaced that can't be had again; false keeps it. */
export type MayReplace = (what: "otherBackup" | Replacement) => Promise<boolean>;

/** Seals a value with a passphrase. Nobody can open it without, and nothing of the passphrase is kept. */
export const encryptPayload = (value: unknown, passphrase: string): Promise<BackupEnvelope> =>
  sealText(jsonPieces(value), passphrase);

export const decryptPayload = async (
  envelope: Omit<BackupEnvelope, "sizeBytes">,
  passphrase: string,
): Promise<unknown> => JSON.parse(await openText(envelope, passphrase));

/** All that this device holds of the client. Photos that a move could not fetch until now go along as their addresses. */
export async function exportEverything(): Promise<LocalExportFile> {
  await resumeImport().catch(() => undefined);
  const left = await readImportLeft();
  // A copy without them would pass for a whole one.
  if (Object.keys(left?.collections ?? {}).length > 0) throw new Error("Not all records are stored yet");
  const file = await exportLocalData();
  return { ...file, photos: [...file.photos, ...(left?.photos ?? [])] };
}

/** Imports a file; null when the client would rather keep what it would replace. */
export async function importAsked(file: unknown, mayReplace: MayReplace): Promise<ImportCounts | null> {
  const replacement = await whatImportReplaces(file);
  const isAsked = replacement.count > 0 || replacement.isForeign;
  if (isAsked && !(await mayReplace(replacement))) return null;
  // Whoever reads that the backup is no good might throw it away.
  return importLocalData(file).catch((error) => {
    if (error instanceof PlainError) throw error;
    throw new PlainError(translateOutsideReact("app.more.dataStorage.notAllStored"), { cause: error });
  });
}

async function readBackup(owner: string): Promise<BackupEnvelope | null> {
  const reply = await backup.get<Reply<BackupEnvelope>>({ owner }).catch((error) => {
    if (error?.status === 404) return null;
    throw error;
  });
  const envelope = unwrap(reply);
  return envelope?.ciphertext ? envelope : null;
}

/** Puts a sealed copy on the server. False when the client would rather keep the one that is there. */
export async function backUpToServer(passphrase: string, mayReplace: MayReplace): Promise<boolean> {
  const { owner, check } = ownedJob();
  // A new phone holds next to nothing, and the server keeps one copy.
  const storedSalt = (await readBackup(owner))?.salt;
  const isKnown = !storedSalt || isBackupKnown(owner, storedSalt);
  if (!isKnown && !(await mayReplace("otherBackup"))) return false;
  const envelope = await encryptPayload(await exportEverything(), passphrase);
  check();
  // Before it goes: the answer may get lost.
  rememberBackup(owner, envelope.salt);
  await backup.save(envelope, { owner });
  return true;
}

/** Brings the sealed copy back; null when the client would rather keep what it would replace. */
export async function restoreFromServer(
  passphrase: string,
  mayReplace: MayReplace,
): Promise<ImportCounts | null> {
  const { owner, check } = ownedJob();
  const envelope = await readBackup(owner);
  if (!envelope) throw new PlainError(translateOutsideReact("app.more.dataStorage.noBackup"));
  const file = await decryptPayload(envelope, passphrase);
  check();
  const counts = await importAsked(file, mayReplace);
  if (counts) rememberBackup(owner, envelope.salt);
  return counts;
}
