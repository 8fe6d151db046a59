/** A text that only its passphrase opens: AES-256-GCM, all bytes as Base64. */
export interface SealedText {
  /** The encrypted bytes, followed by the tag that proves them whole. */
  ciphertext: string;
  iv: string;
  salt: string;
  /** The length of the text in UTF-8, before it was sealed. */
  sizeBytes: number;
}

/** A text that is being sealed. Its ciphertext comes in pieces, and with their end `sizeBytes`. */
export interface Sealing extends Pick<SealedText, "iv" | "salt"> {
  ciphertext: AsyncGenerator<string, number>;
}

export const SALT_BYTES = 16;
export const NONCE_BYTES = 12;
export const TAG_BYTES = 16;
export const KEY_BYTES = 32;
/** How often the passphrase is hashed (PBKDF2, SHA-256): each guess costs as much. */
export const KEY_ROUNDS = 250_000;
