import { getRandomBytes, randomUUID } from "expo-crypto";

/** A random UUID; without a secure source, the prefix, the time and a few random characters. */
export function randomId(prefix = ""): string {
  try {
    return randomUUID();
  } catch {
    return [prefix, Date.now(), randomText(8)].filter(Boolean).join("-");
  }
}

/** A number from 0 up to, not including, 1. */
export const random = (): number => Math.random();

/** Random base-36 characters, at most `length` of them. */
const randomText = (length: number): string =>
  random()
    .toString(36)
    .slice(2, 2 + length);

export const randomBytes = (length: number): Uint8Array => getRandomBytes(length);
