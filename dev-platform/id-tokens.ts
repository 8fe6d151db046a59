import { createHmac, timingSafeEqual } from "node:crypto";

// Fake ID tokens of Google and Apple: the platform issues them for tests, and accepts no others.

type IdentityProvider = "google" | "apple";
export type Identity = { provider?: IdentityProvider; email: string; name?: string; subject?: string };

const asBase64Url = (value: unknown) => Buffer.from(JSON.stringify(value)).toString("base64url");
const signature = (content: string, secret: string) =>
  createHmac("sha256", secret).update(content).digest("base64url");

export function isOwnIdToken(token: string, secret: string): boolean {
  const end = token.lastIndexOf(".");
  const [given, own] = [token.slice(end + 1), signature(token.slice(0, end), secret)].map((text) =>
    Buffer.from(text),
  );
  if (!given || !own || given.length !== own.length || !timingSafeEqual(given, own)) return false;
  const claims = JSON.parse(Buffer.from(token.split(".")[1] ?? "", "base64url").toString());
  return claims.exp * 1000 > Date.now();
}

/** An ID token as Google or Apple would issue for this person. */
export function mintIdToken(
  { provider: issuer = "google", email, name = email, subject = `${issuer}:${email}` }: Identity,
  secret: string,
): string {
  const now = Math.floor(Date.now() / 1000);
  const claims = {
    iss: issuer,
    aud: "korvane",
    sub: subject,
    email,
    email_verified: true,
    name,
    iat: now,
    exp: now + 3600,
  };
  const content = [{ alg: "HS256", typ: "JWT" }, claims].map(asBase64Url).join(".");
  return `${content}.${signature(content, secret)}`;
}
