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

export const SALT_BYTES = 16;
export const NONCE_BYTES = 12;
export const TAG_BYTES = 16;
export const KEY_BYTES = 32;
/** Iterations of PBKDF2 (SHA-256): they make each guess at the passphrase expensive. */
export const KEY_ROUNDS = 250_000;
