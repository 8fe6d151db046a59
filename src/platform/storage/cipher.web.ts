import { base64OfBlob } from "../files/blob-text";
import { yieldToEventLoop } from "../yield-to-event-loop";
import { KEY_ROUNDS, NONCE_BYTES, SALT_BYTES, type SealedText, type Sealing } from "./sealed-text";

// Browsers encrypt outside the page's thread, and only a text as a whole. They allow it only on https and localhost.

const ALGORITHM = "AES-GCM";

/** Whole groups of Base64. Decoding a data URL blocks the page, so none is long. */
const PIECE = 2 ** 20;

async function bytesOf(base64: string): Promise<ArrayBuffer> {
  const parts: Blob[] = [];
  for (let from = 0; from < base64.length; from += PIECE) {
    const piece = await fetch(`data:application/octet-stream;base64,${base64.slice(from, from + PIECE)}`);
    parts.push(await piece.blob());
  }
  return new Blob(parts).arrayBuffer();
}

async function keyFrom(passphrase: string, salt: BufferSource): Promise<CryptoKey> {
  const secret = await crypto.subtle.importKey("raw", new TextEncoder().encode(passphrase), "PBKDF2", false, [
    "deriveKey",
  ]);
  return crypto.subtle.deriveKey(
    { name: "PBKDF2", hash: "SHA-256", salt, iterations: KEY_ROUNDS },
    secret,
    { name: ALGORITHM, length: 256 },
    false,
    ["encrypt", "decrypt"],
  );
}

export async function sealText(pieces: Iterable<string>, passphrase: string): Promise<Sealing> {
  const salt = crypto.getRandomValues(new Uint8Array(SALT_BYTES));
  const iv = crypto.getRandomValues(new Uint8Array(NONCE_BYTES));
  const key = await keyFrom(passphrase, salt);
  const parts: Blob[] = [];
  for (const piece of pieces) {
    parts.push(new Blob([piece]));
    await yieldToEventLoop();
  }
  const plain = new Blob(parts);
  const sealed = await crypto.subtle.encrypt({ name: ALGORITHM, iv }, key, await plain.arrayBuffer());
  const inBase64 = (bytes: BlobPart) => base64OfBlob(new Blob([bytes]));
  return {
    iv: await inBase64(iv),
    salt: await inBase64(salt),
    ciphertext: inOnePiece(await inBase64(sealed), plain.size),
  };
}

async function* inOnePiece(ciphertext: string, sizeBytes: number): AsyncGenerator<string, number> {
  yield ciphertext;
  return sizeBytes;
}

export async function openText(
  { ciphertext, iv, salt }: Omit<SealedText, "sizeBytes">,
  passphrase: string,
): Promise<string> {
  const key = await keyFrom(passphrase, await bytesOf(salt));
  const lock = { name: ALGORITHM, iv: await bytesOf(iv) };
  const plain = await crypto.subtle.decrypt(lock, key, await bytesOf(ciphertext));
  return new TextDecoder("utf-8", { fatal: true, ignoreBOM: true }).decode(plain);
}
