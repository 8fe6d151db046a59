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
import { parseReply, parseReplyPieces } from "@/data/server/exchange";
import { type Reply, unwrap } from "@/domain/replies";
import { translateOutsideReact } from "@/i18n/locale";
import { UploadFile } from "@/platform/files/upload-file";
import { openText, sealText } from "@/platform/storage/cipher";
import type { SealedText, Sealing } from "@/platform/storage/sealed-text";

export type BackupEnvelope = SealedText;

/** Asks the user before something is replaced for good; false keeps it. */
export type MayReplace = (what: "otherBackup" | Replacement) => Promise<boolean>;

/** Streams the envelope as JSON. The short fields come first, so that the salt can be read without the rest. */
async function* envelopePieces({ iv, salt, ciphertext }: Sealing): AsyncGenerator<string> {
  yield `{"iv":"${iv}","salt":"${salt}","ciphertext":"`;
  const sizeBytes = yield* ciphertext;
  yield `","sizeBytes":${sizeBytes}}`;
}

// Ready for use: no screen needs it yet.
/** Encrypts a value with a passphrase. That isn't stored, and nothing opens the value without it. */
export async function encryptPayload(value: unknown, passphrase: string): Promise<BackupEnvelope> {
  const pieces: string[] = [];
  for await (const piece of envelopePieces(await sealText(jsonPieces(value), passphrase))) pieces.push(piece);
  return JSON.parse(pieces.join(""));
}

export const decryptPayload = async (
  envelope: Omit<BackupEnvelope, "sizeBytes">,
  passphrase: string,
): Promise<unknown> => JSON.parse(await openText(envelope, passphrase));

/** All client data on this device. Photos that a move couldn't fetch yet are included by their URLs. */
export async function exportEverything(): Promise<LocalExportFile> {
  const { check } = ownedJob();
  await resumeImport().catch(() => undefined);
  check();
  const left = await readImportLeft();
  // An incomplete backup would pass for a complete one.
  if (Object.keys(left?.collections ?? {}).length > 0) throw new Error("Not all records are stored yet");
  check();
  const file = await exportLocalData();
  return { ...file, photos: [...file.photos, ...(left?.photos ?? [])] };
}

/** Imports a file; null if the client refuses to replace existing data. */
export async function importAsked(file: unknown, mayReplace: MayReplace): Promise<ImportCounts | null> {
  const { check } = ownedJob();
  const replacement = await whatImportReplaces(file);
  const isAsked = replacement.count > 0 || replacement.isForeign;
  if (isAsked && !(await mayReplace(replacement))) return null;
  check();
  // An error that seems to blame the backup might make the user delete it.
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
  const reading = backup.get(parseReplyPieces<Reply<BackupEnvelope>>, { owner });
  const envelope = unwrap(await reading.catch(nullIfMissing));
  return envelope?.ciphertext ? envelope : null;
}

const SHORT = 1000;

/** Reads only the salt of a stored backup, which may be very long. */
async function saltIn(pieces: AsyncIterable<string>): Promise<string | null> {
  let seen = "";
  for await (const piece of pieces) {
    seen += piece;
    const [, salt] = /"salt"\s*:\s*"([^"]+)"/.exec(seen) ?? [];
    if (salt) return salt;
    if (seen.length > SHORT) seen = seen.slice(-SHORT);
  }
  // Without a salt this is a short reply. `parseReply` throws if it isn't the server's.
  parseReply(seen);
  return null;
}

/** Stores an encrypted backup on the server; false if the client refuses to replace the one that is there. */
export async function backUpToServer(passphrase: string, mayReplace: MayReplace): Promise<boolean> {
  const { owner, check } = ownedJob();
  // The server keeps one backup, and that of a new phone is nearly empty.
  const storedSalt = await backup.get(saltIn, { owner }).catch(nullIfMissing);
  const isKnown = !storedSalt || isBackupKnown(owner, storedSalt);
  if (!isKnown && !(await mayReplace("otherBackup"))) return false;
  const sealing = await sealText(jsonPieces(await exportEverything()), passphrase);
  const upload = await UploadFile.pack(envelopePieces(sealing));
  try {
    check();
    // Before the request, since its response may get lost.
    rememberBackup(owner, sealing.salt);
    await backup.save(upload, { owner });
    return true;
  } finally {
    upload.discard();
  }
}

/** Imports the backup from the server; null if the client refuses to replace existing data. */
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
