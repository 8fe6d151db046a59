import { randomBytes } from "../random";
import { yieldToEventLoop } from "../yield-to-event-loop";
import {
  KEY_BYTES,
  KEY_ROUNDS,
  NONCE_BYTES,
  SALT_BYTES,
  type SealedText,
  type Sealing,
  TAG_BYTES,
} from "./sealed-text";

// The package is large and seldom needed.
const load = () => import("react-native-quick-crypto");
type Crypto = Awaited<ReturnType<typeof load>>;

const ALGORITHM = "aes-256-gcm";
/** Divisible by 3 and by 4, so that a piece never splits a group of Base64. */
const PIECE = 3 * 2 ** 18;

const bytesOf = ({ binaryLikeToArrayBuffer }: Crypto, text: string, encoding: "utf8" | "base64") =>
  new Uint8Array(binaryLikeToArrayBuffer(text, encoding));

const base64Of = ({ ab2str }: Crypto, { buffer, byteOffset, length }: Uint8Array): string =>
  ab2str(buffer as ArrayBuffer, "base64", byteOffset, byteOffset + length);

const keyFrom = ({ pbkdf2 }: Crypto, passphrase: string, salt: Uint8Array): Promise<Uint8Array> =>
  new Promise((resolve, reject) =>
    pbkdf2(passphrase, salt, KEY_ROUNDS, KEY_BYTES, "sha256", (error, key) =>
      key ? resolve(key) : reject(error),
    ),
  );

/** Encrypts a text that comes in pieces, none of which ends within a character. */
export async function sealText(pieces: Iterable<string>, passphrase: string): Promise<Sealing> {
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
  pieces: Iterable<string>,
): AsyncGenerator<string, number> {
  let rest = new Uint8Array();
  const inBase64 = (bytes: Uint8Array, isLast = false): string => {
    const all = new Uint8Array(rest.length + bytes.length);
    all.set(rest);
    all.set(bytes, rest.length);
    const end = isLast ? all.length : all.length - (all.length % 3);
    rest = all.slice(end);
    return base64Of(crypto, all.subarray(0, end));
  };
  let sizeBytes = 0;
  for (const piece of pieces) {
    const bytes = bytesOf(crypto, piece, "utf8");
    sizeBytes += bytes.length;
    yield inBase64(cipher.update(bytes));
    await yieldToEventLoop();
  }
  yield inBase64(cipher.final());
  yield inBase64(cipher.getAuthTag(), true);
  return sizeBytes;
}

/** Decrypts a text. Fails if the passphrase is wrong or the text was modified. */
export async function openText(
  { ciphertext, iv, salt }: Omit<SealedText, "sizeBytes">,
  passphrase: string,
): Promise<string> {
  const crypto = await load();
  const key = await keyFrom(crypto, passphrase, bytesOf(crypto, salt, "base64"));
  const decipher = crypto.createDecipheriv(ALGORITHM, key, bytesOf(crypto, iv, "base64"));
  const padding = ciphertext.endsWith("==") ? 2 : ciphertext.endsWith("=") ? 1 : 0;
  const plain = new Uint8Array((ciphertext.length / 4) * 3 - padding - TAG_BYTES);
  let length = 0;
  for (let from = 0; length < plain.length; from += PIECE) {
    const bytes = bytesOf(crypto, ciphertext.slice(from, from + PIECE), "base64");
    // Decoding skips characters that aren't Base64: then there are fewer bytes than the text's length implies.
    if (bytes.length === 0) throw new Error("Not whole");
    const opened = decipher.update(bytes.subarray(0, plain.length - length));
    plain.set(opened, length);
    length += opened.length;
    await yieldToEventLoop();
  }
  decipher.setAuthTag(crypto.Buffer.from(bytesOf(crypto, ciphertext.slice(-24), "base64").slice(-TAG_BYTES)));
  decipher.final();
  return textOf(crypto, plain);
}

async function textOf(crypto: Crypto, bytes: Uint8Array): Promise<string> {
  const texts: string[] = [];
  for (let from = 0; from < bytes.length; ) {
    let end = Math.min(from + PIECE, bytes.length);
    // Don't split a character.
    while (end < bytes.length && ((bytes[end] ?? 0) & 0xc0) === 0x80) end--;
    const text = crypto.ab2str(bytes.buffer as ArrayBuffer, "utf8", from, end);
    // Decoding would silently replace invalid UTF-8.
    if (bytesOf(crypto, text, "utf8").length !== end - from) throw new Error("Not a text");
    texts.push(text);
    from = end;
    await yieldToEventLoop();
  }
  return texts.join("");
}
