import { base64OfBlob, decodedPieces } from "../files/blob-text";
import type { LongText, Pieces } from "../files/long-text";
import { yieldToEventLoop } from "../yield-to-event-loop";
import { decodable, KEY_ROUNDS, NONCE_BYTES, SALT_BYTES, type Sealed, type Sealing } from "./sealed-text";

// Browsers encrypt outside the page's thread, and only a text as a whole. They allow it only on https and localhost.

const ALGORITHM = "AES-GCM";

/** Divisible by 3, as three bytes are four characters of Base64. */
const PIECE = 3 * 2 ** 18;

/**
 * The bytes in one buffer. Many blobs would do, too, but browsers free their memory so late that after a wrong
 * passphrase there may be none left for the next try.
 */
async function joined(parts: AsyncIterable<Uint8Array>): Promise<Uint8Array<ArrayBuffer>> {
  const all: Uint8Array[] = [];
  let size = 0;
  for await (const part of parts) {
    all.push(part);
    size += part.length;
    await yieldToEventLoop();
  }
  const bytes = new Uint8Array(size);
  for (let part = all.pop(); part; part = all.pop()) {
    size -= part.length;
    bytes.set(part, size);
  }
  return bytes;
}

async function* encoded(text: Pieces): AsyncGenerator<Uint8Array> {
  const encoder = new TextEncoder();
  for await (const piece of text) yield encoder.encode(piece);
}

async function* decoded(base64: Pieces): AsyncGenerator<Uint8Array> {
  for await (const piece of decodable(base64)) {
    const content = await fetch(`data:application/octet-stream;base64,${piece}`);
    yield new Uint8Array(await content.arrayBuffer());
  }
}

const bytesOf = (base64: Pieces) => joined(decoded(base64));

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
  const plain = await joined(encoded(pieces));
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
  const plain = new Uint8Array(await crypto.subtle.decrypt(lock, key, await bytesOf(ciphertext())));
  const decoder = () => new TextDecoder("utf-8", { fatal: true, ignoreBOM: true });
  return {
    pieces: () => decodedPieces(plain.length, (from, to) => plain.subarray(from, to), decoder()),
  };
}
