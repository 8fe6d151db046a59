import { base64OfBlob, blobOf, piecesOfBlob } from "../files/blob-text";
import type { LongText, Pieces } from "../files/long-text";
import { decodable, KEY_ROUNDS, NONCE_BYTES, SALT_BYTES, type Sealed, type Sealing } from "./sealed-text";

// Browsers encrypt outside the page's thread, and only a text as a whole. They allow it only on https and localhost.

const ALGORITHM = "AES-GCM";

/** Divisible by 3, as three bytes are four characters of Base64. */
const PIECE = 3 * 2 ** 18;

async function bytesOf(base64: Pieces): Promise<ArrayBuffer> {
  const parts: Blob[] = [];
  for await (const piece of decodable(base64))
    parts.push(await (await fetch(`data:application/octet-stream;base64,${piece}`)).blob());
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

export async function sealText(pieces: Pieces, passphrase: string): Promise<Sealing> {
  const salt = crypto.getRandomValues(new Uint8Array(SALT_BYTES));
  const iv = crypto.getRandomValues(new Uint8Array(NONCE_BYTES));
  const key = await keyFrom(passphrase, salt);
  const plain = await (await blobOf(pieces)).arrayBuffer();
  const sealed = await crypto.subtle.encrypt({ name: ALGORITHM, iv }, key, plain);
  return {
    iv: await base64OfBlob(new Blob([iv])),
    salt: await base64OfBlob(new Blob([salt])),
    ciphertext: inBase64(sealed, plain.byteLength),
  };
}

async function* inBase64(sealed: ArrayBuffer, sizeBytes: number): AsyncGenerator<string, number> {
  for (let from = 0; from < sealed.byteLength; from += PIECE)
    yield await base64OfBlob(new Blob([sealed.slice(from, from + PIECE)]));
  return sizeBytes;
}

export async function openText({ ciphertext, iv, salt }: Sealed, passphrase: string): Promise<LongText> {
  const key = await keyFrom(passphrase, await bytesOf([salt]));
  const lock = { name: ALGORITHM, iv: await bytesOf([iv]) };
  const plain = new Blob([await crypto.subtle.decrypt(lock, key, await bytesOf(ciphertext()))]);
  return { pieces: () => piecesOfBlob(plain, new TextDecoder("utf-8", { fatal: true, ignoreBOM: true })) };
}
