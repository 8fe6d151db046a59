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
import { readImportLeft, resumeImport } from "@/data/device/move-to-phone";
import { ownedJob } from "@/data/device/owned-job";
import { PlainError } from "@/data/device/plain-error";
import { backup } from "@/data/server/endpoints/backup";
import { parsed, parsedPieces } from "@/data/server/exchange";
import { type Reply, unwrap } from "@/domain/replies";
import { translateOutsideReact } from "@/i18n/locale";
import { openText, sealText } from "@/platform/cipher";
import { Parcel } from "@/platform/parcel";
import type { SealedText, Sealing } from "@/platform/sealed-text";

export type BackupEnvelope = SealedText;

/** Asks before something is replaced that can't be had again; false keeps it. */
export type MayReplace = (what: "otherBackup" | Replacement) => Promise<boolean>;

/** The envelope as JSON. What is short comes first: whoever looks for the salt needn't wait for the rest. */
async function* envelopePieces({ iv, salt, ciphertext }: Sealing): AsyncGenerator<string> {
  yield `{"iv":"${iv}","salt":"${salt}","ciphertext":"`;
  const sizeBytes = yield* ciphertext;
  yield `","sizeBytes":${sizeBytes}}`;
}

// Nothing uses this yet.
/** Seals a value with a passphrase. Nobody can open it without, and nothing of the passphrase is kept. */
export async function encryptPayload(value: unknown, passphrase: string): Promise<BackupEnvelope> {
  const pieces: string[] = [];
  for await (const piece of envelopePieces(await sealText(jsonPieces(value), passphrase))) pieces.push(piece);
  return JSON.parse(pieces.join(""));
}

export const decryptPayload = async (
  envelope: Omit<BackupEnvelope, "sizeBytes">,
  passphrase: string,
): Promise<unknown> => JSON.parse(await openText(envelope, passphrase));

/** All that this device holds of the client. Photos that a move could not fetch until now go along as their addresses. */
export async function exportEverything(): Promise<LocalExportFile> {
  const { check } = ownedJob();
  await resumeImport().catch(() => undefined);
  check();
  const left = await readImportLeft();
  // A copy without them would pass for a whole one.
  if (Object.keys(left?.collections ?? {}).length > 0) throw new Error("Not all records are stored yet");
  check();
  const file = await exportLocalData();
  return { ...file, photos: [...file.photos, ...(left?.photos ?? [])] };
}

/** Imports a file; null when the client would rather keep what it would replace. */
export async function importAsked(file: unknown, mayReplace: MayReplace): Promise<ImportCounts | null> {
  const { check } = ownedJob();
  const replacement = await whatImportReplaces(file);
  const isAsked = replacement.count > 0 || replacement.isForeign;
  if (isAsked && !(await mayReplace(replacement))) return null;
  check();
  // Whoever reads that the backup is no good might throw it away.
  return importLocalData(file).catch((error) => {
    if (error instanceof PlainError) throw error;
    throw new PlainError(translateOutsideReact("app.more.dataStorage.notAllStored"), { cause: error });
  });
}

function nullIfMissing(error: { status?: unknown }): null {
  if (error.status === 404) return null;
  throw error;
}

async function readBackup(owner: string): Promise<BackupEnvelope | null> {
  const reading = backup.get(parsedPieces<Reply<BackupEnvelope>>, { owner });
  const envelope = unwrap(await reading.catch(nullIfMissing));
  return envelope?.ciphertext ? envelope : null;
}

const SHORT = 1000;

/** Of a stored backup, which may be very long, only the salt is kept. */
async function saltIn(pieces: AsyncIterable<string>): Promise<string | null> {
  let seen = "";
  for await (const piece of pieces) {
    seen += piece;
    const [, salt] = /"salt"\s*:\s*"([^"]+)"/.exec(seen) ?? [];
    if (salt) return salt;
    if (seen.length > SHORT) seen = seen.slice(-SHORT);
  }
  // Without one it is a short answer, or none of the server's.
  parsed(seen);
  return null;
}

/** Puts a sealed copy on the server. False when the client would rather keep the one that is there. */
export async function backUpToServer(passphrase: string, mayReplace: MayReplace): Promise<boolean> {
  const { owner, check } = ownedJob();
  // A new phone holds next to nothing, and the server keeps one copy.
  const storedSalt = await backup.get(saltIn, { owner }).catch(nullIfMissing);
  const isKnown = !storedSalt || isBackupKnown(owner, storedSalt);
  if (!isKnown && !(await mayReplace("otherBackup"))) return false;
  const sealing = await sealText(jsonPieces(await exportEverything()), passphrase);
  const parcel = await Parcel.pack(envelopePieces(sealing));
  try {
    check();
    // Before it goes: the answer may get lost.
    rememberBackup(owner, sealing.salt);
    await backup.save(parcel, { owner });
    return true;
  } finally {
    parcel.discard();
  }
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
