import { randomBytes, scryptSync, timingSafeEqual } from "node:crypto";

// Cheap on purpose: a start makes many accounts, and none of them guards anything.
const derived = (password: string, salt: string) => scryptSync(password, salt, 32, { N: 16 });

export function hashed(password: string): string {
  const salt = randomBytes(8).toString("hex");
  return `${salt}:${derived(password, salt).toString("hex")}`;
}

export function isSame(hash: string, password: string): boolean {
  const [salt = "", expected = ""] = hash.split(":");
  return timingSafeEqual(Buffer.from(expected, "hex"), derived(password, salt));
}
