import { createHash, randomBytes, randomUUID } from "node:crypto";

// expo-crypto for tests, on Node's own.
export { randomUUID };

export const getRandomBytes = (length: number): Uint8Array => new Uint8Array(randomBytes(length));

export const CryptoDigestAlgorithm = { SHA1: "SHA-1", SHA256: "SHA-256", SHA512: "SHA-512" } as const;
export const CryptoEncoding = { HEX: "hex", BASE64: "base64" } as const;

export const digestStringAsync = async (
  algorithm: string,
  text: string,
  options?: { encoding?: "hex" | "base64" },
): Promise<string> =>
  createHash(algorithm.replace("-", "").toLowerCase())
    .update(text)
    .digest(options?.encoding ?? "hex");
