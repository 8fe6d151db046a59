import type { Pieces } from "../files/long-text";

/** A text encrypted by a passphrase: AES-256-GCM, all bytes as Base64. */
export interface SealedText {
  /** The encrypted bytes, followed by the authentication tag. */
  ciphertext: string;
  iv: string;
  salt: string;
  /** The length of the plain text in UTF-8. */
  sizeBytes: number;
}

/** A text being encrypted. The generator yields the ciphertext in pieces, and returns `sizeBytes`. */
export interface Sealing extends Pick<SealedText, "iv" | "salt"> {
  ciphertext: AsyncGenerator<string, number>;
}

/** A text to decrypt. Its ciphertext may be too long for memory, so it is read in pieces, maybe more than once. */
export interface Sealed extends Pick<SealedText, "iv" | "salt"> {
  ciphertext: () => Pieces;
}

export const SALT_BYTES = 16;
export const NONCE_BYTES = 12;
export const TAG_BYTES = 16;
export const KEY_BYTES = 32;
/** Iterations of PBKDF2 (SHA-256): they make each guess at the passphrase expensive. */
export const KEY_ROUNDS = 250_000;

/** Divisible by 4, as Base64 is decoded in groups of four characters. Short, since decoding blocks the screen. */
const PIECE = 2 ** 20;

/** Cuts Base64 into pieces that can be decoded. */
export async function* decodable(base64: Pieces): AsyncGenerator<string> {
  let rest = "";
  for await (const piece of base64) {
    rest += piece;
    for (; rest.length > PIECE; rest = rest.slice(PIECE)) yield rest.slice(0, PIECE);
  }
  if (rest.length % 4 !== 0) throw new Error("Not Base64");
  yield rest;
}
