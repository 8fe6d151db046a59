import type { LongText, Pieces } from "../files/long-text";
import { randomBytes } from "../random";
import { yieldToEventLoop } from "../yield-to-event-loop";
import {
  decodable,
  KEY_BYTES,
  KEY_ROUNDS,
  NONCE_BYTES,
  SALT_BYTES,
  type Sealed,
  type Sealing,
  TAG_BYTES,
} from "./sealed-text";

// The package is large and seldom needed.
const load = () => import("react-native-quick-crypto");
type Crypto = Awaited<ReturnType<typeof load>>;

const ALGORITHM = "aes-256-gcm";
const bytesOf = ({ binaryLikeToArrayBuffer }: Crypto, text: string, encoding: "utf8" | "base64") =>
  new Uint8Array(binaryLikeToArrayBuffer(text, encoding));

const base64Of = ({ ab2str }: Crypto, { buffer, byteOffset, length }: Uint8Array): string =>
  ab2str(buffer as ArrayBuffer, "base64", byteOffset, byteOffset + length);

const paddingOf = (base64: string): number => (base64.endsWith("==") ? 2 : base64.endsWith("=") ? 1 : 0);

function joined(first: Uint8Array, second: Uint8Array): Uint8Array<ArrayBuffer> {
  const all = new Uint8Array(first.length + second.length);
  all.set(first);
  all.set(second, first.length);
  return all;
}

const keyFrom = ({ pbkdf2 }: Crypto, passphrase: string, salt: Uint8Array): Promise<Uint8Array> =>
  new Promise((resolve, reject) =>
    pbkdf2(passphrase, salt, KEY_ROUNDS, KEY_BYTES, "sha256", (error, key) =>
      key ? resolve(key) : reject(error),
    ),
  );

/** Encrypts a text that comes in pieces, none of which ends within a character. */
export async function sealText(pieces: Pieces, passphrase: string): Promise<Sealing> {
  const crypto = await load();
  const [salt, iv] = [randomBytes(SALT_BYTES), randomBytes(NONCE_BYTES)];
  const cipher = crypto.createCipheriv(ALGORITHM, await keyFrom(crypto, passphrase, salt), iv);
  return {
    iv: base64Of(crypto, iv),
    salt: base64Of(crypto, salt),
    ciphertext: sealed(crypto, cipher, pieces),
  };
}

async function* sealed(
  crypto: Crypto,
  cipher: ReturnType<Crypto["createCipheriv"]>,
  pieces: Pieces,
): AsyncGenerator<string, number> {
  let rest = new Uint8Array();
  const inBase64 = (bytes: Uint8Array, isLast = false): string => {
    const all = joined(rest, bytes);
    const end = isLast ? all.length : all.length - (all.length % 3);
    rest = all.slice(end);
    return base64Of(crypto, all.subarray(0, end));
  };
  let sizeBytes = 0;
  for await (const piece of pieces) {
    const bytes = bytesOf(crypto, piece, "utf8");
    sizeBytes += bytes.length;
    yield inBase64(cipher.update(bytes));
    await yieldToEventLoop();
  }
  yield inBase64(cipher.final());
  yield inBase64(cipher.getAuthTag(), true);
  return sizeBytes;
}

/**
 * Decrypts a text. If the passphrase is wrong or the text was modified, reading it fails, but maybe only at its end: so
 * nothing of it may have an effect before.
 */
export async function openText(sealed: Sealed, passphrase: string): Promise<LongText> {
  const crypto = await load();
  const key = await keyFrom(crypto, passphrase, bytesOf(crypto, sealed.salt, "base64"));
  return { pieces: () => opened(crypto, key, sealed) };
}

async function* opened(crypto: Crypto, key: Uint8Array, { iv, ciphertext }: Sealed): AsyncGenerator<string> {
  const decipher = crypto.createDecipheriv(ALGORITHM, key, bytesOf(crypto, iv, "base64"));
  const decoder = new TextDecoder("utf-8", { fatal: true, ignoreBOM: true });
  // The last bytes are the tag, so the end of each piece waits for the next one.
  let end = new Uint8Array();
  for await (const piece of decodable(ciphertext())) {
    const bytes = bytesOf(crypto, piece, "base64");
    // Decoding skips characters that aren't Base64.
    if (bytes.length !== (piece.length * 3) / 4 - paddingOf(piece)) throw new Error("Not Base64");
    const all = joined(end, bytes);
    yield decoder.decode(decipher.update(all.subarray(0, -TAG_BYTES)), { stream: true });
    end = all.slice(-TAG_BYTES);
    await yieldToEventLoop();
  }
  decipher.setAuthTag(crypto.Buffer.from(end));
  decipher.final();
  yield decoder.decode();
}
