import { CryptoDigestAlgorithm, digestStringAsync } from "expo-crypto";

/** The SHA-256 of a text, in hexadecimal letters. */
export const sha256 = (text: string): Promise<string> =>
  digestStringAsync(CryptoDigestAlgorithm.SHA256, text);
