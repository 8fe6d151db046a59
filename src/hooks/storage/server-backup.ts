import {
  type BackupFile,
  exportedPhotos,
  exportLocalData,
  type ImportCounts,
  importLocalData,
  parseBackup,
  type Replacement,
  whatImportReplaces,
} from "@/data/device/export-file";
import { isDiskFull } from "@/data/device/full-disk";
import { jsonPieces, parsePieces } from "@/data/device/json-pieces";
import { isBackupKnown, rememberBackup } from "@/data/device/known-backups";
import { readImportLeft, resumeImport } from "@/data/device/move-to-phone";
import { ownedJob } from "@/data/device/owned-job";
import { PlainError } from "@/data/device/plain-error";
import { backup } from "@/data/server/endpoints/backup";
import { NO_CONNECTION, parseReply } from "@/data/server/exchange";
import { translateOutsideReact } from "@/i18n/locale";
import { TextFile } from "@/platform/files/text-file";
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

// Ready for use: no screen needs it yet.
export async function decryptPayload(
  { ciphertext, ...seal }: Omit<BackupEnvelope, "sizeBytes">,
  passphrase: string,
): Promise<unknown> {
  const { pieces } = await openText({ ...seal, ciphertext: () => [ciphertext] }, passphrase);
  return parsePieces(pieces(), ({ item }) => item);
}

/** All client data on this device. Photos that a move couldn't fetch yet are included by their URLs. */
export async function exportEverything(): Promise<BackupFile> {
  const job = ownedJob();
  const { check } = job;
  await resumeImport().catch(() => undefined);
  check();
  const left = await readImportLeft();
  // An incomplete backup would pass for a complete one.
  if (Object.keys(left?.collections ?? {}).length > 0) throw new Error("Not all records are stored yet");
  check();
  const file = await exportLocalData({ photos: false });
  async function* photos() {
    yield* exportedPhotos(job);
    yield* left?.photos ?? [];
  }
  return { ...file, photos: photos() };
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

/** Imports the file that the client has picked; null if they refuse to replace existing data. */
export async function importFrom(
  open: () => Promise<TextFile>,
  mayReplace: MayReplace,
): Promise<ImportCounts | null> {
  const { check } = ownedJob();
  const file = await open();
  try {
    const content = await parseBackup(file);
    check();
    return await importAsked(content, mayReplace);
  } finally {
    file.discard();
  }
}

function nullIfMissing(error: { status?: unknown }): null {
  if (error.status === 404) return null;
  throw error;
}

type Seal = Pick<BackupEnvelope, "iv" | "salt">;

const SHORT = 1000;

/** The content of a string in JSON. Some servers escape the slashes of Base64, others its plus signs. */
const unescaped = (content: string): string => JSON.parse(`"${content}"`);

/** Reads only the short fields of a stored backup. */
async function sealIn(pieces: AsyncIterable<string>): Promise<Seal | null> {
  let [seen, iv, salt] = ["", "", ""];
  const field = (name: string) => unescaped(new RegExp(`"${name}"\\s*:\\s*"([^"]+)"`).exec(seen)?.[1] ?? "");
  for await (const piece of pieces) {
    seen += piece;
    iv ||= field("iv");
    salt ||= field("salt");
    if (iv && salt) return { iv, salt };
    if (seen.length > SHORT) seen = seen.slice(-SHORT);
  }
  // Without them this is a short reply. `parseReply` throws if it isn't the server's.
  parseReply(seen);
  return null;
}

async function* ciphertextIn(pieces: AsyncIterable<string>): AsyncGenerator<string> {
  let text = "";
  let isInside = false;
  for await (const piece of pieces) {
    text += piece;
    if (!isInside) {
      const start = /"ciphertext"\s*:\s*"/.exec(text);
      if (!start) continue;
      text = text.slice(start.index + start[0].length);
      isInside = true;
    }
    const [inside = "", after] = text.split('"', 2);
    // An escape may go on in the next piece.
    text = after === undefined ? (/\\(u[\da-f]{0,3})?$/i.exec(inside)?.[0] ?? "") : "";
    yield unescaped(inside.slice(0, inside.length - text.length));
    if (after !== undefined) return;
  }
}

/** Downloads the backup; null if there is none. */
async function downloadBackup(owner: string): Promise<TextFile | null> {
  try {
    return await backup.download({ owner });
  } catch (cause) {
    if (isDiskFull(cause)) throw cause;
    // An ordinary request tells what the server has against it.
    if (!(await backup.get(sealIn, { owner }).catch(nullIfMissing))) return null;
    throw new Error(NO_CONNECTION, { cause });
  }
}

/** Stores an encrypted backup on the server; false if the client refuses to replace the one that is there. */
export async function backUpToServer(passphrase: string, mayReplace: MayReplace): Promise<boolean> {
  const { owner, check } = ownedJob();
  // The server keeps one backup, and that of a new phone is nearly empty.
  const stored = await backup.get(sealIn, { owner }).catch(nullIfMissing);
  const isKnown = !stored || isBackupKnown(owner, stored.salt);
  if (!isKnown && !(await mayReplace("otherBackup"))) return false;
  const sealing = await sealText(jsonPieces(await exportEverything()), passphrase);
  const upload = await TextFile.pack(envelopePieces(sealing));
  try {
    check();
    // A damaged file is only noticed when all is read. Then the stored backup may have what is missing in this one.
    const hasLost = stored && isKnown && !isBackupKnown(owner, stored.salt);
    if (hasLost && !(await mayReplace("otherBackup"))) return false;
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
  const stored = await downloadBackup(owner);
  try {
    const seal = stored && (await sealIn(stored.pieces()));
    if (!seal) throw new PlainError(translateOutsideReact("app.more.dataStorage.noBackup"));
    const ciphertext = () => ciphertextIn(stored.pieces());
    const file = await parseBackup(await openText({ ...seal, ciphertext }, passphrase));
    check();
    const counts = await importAsked(file, mayReplace);
    if (counts) rememberBackup(owner, seal.salt);
    return counts;
  } finally {
    stored?.discard();
  }
}
