import { setTimeout as wait } from "node:timers/promises";
import { DEMO_PASSWORD } from "./demo/accounts";

// biome-ignore lint/suspicious/noExplicitAny: a test reads replies of every shape
export type Reply = { status: number; body: any };

/** Retries until a rate limit has passed: Better Auth allows three sign-ins and three sign-ups in ten seconds. */
export async function patiently(attempt: () => Promise<Reply>): Promise<Reply> {
  let reply = await attempt();
  for (; reply.status === 429; reply = await attempt()) await wait(2000);
  return reply;
}

/** A test client that behaves like the phone: it stores the cookies itself, and sends them in a header. */
export function createVisitor({ origin }: { origin: string }, timeZone?: string) {
  const cookies = new Map<string, string>();

  const send = async (method: string, path: string, body?: unknown): Promise<Reply> => {
    const response = await fetch(`${origin}/api${path}`, {
      method,
      headers: {
        "expo-origin": "korvane://",
        ...(timeZone && { "X-Timezone": timeZone }),
        ...(cookies.size > 0 && { Cookie: [...cookies].map((pair) => pair.join("=")).join("; ") }),
        ...(body !== undefined && { "Content-Type": "application/json" }),
      },
      body: body === undefined ? undefined : JSON.stringify(body),
      credentials: "omit",
    });
    for (const line of response.headers.getSetCookie()) {
      const [pair = ""] = line.split(";");
      const end = pair.indexOf("=");
      if (/max-age=0/i.test(line)) cookies.delete(pair.slice(0, end));
      else cookies.set(pair.slice(0, end), pair.slice(end + 1));
    }
    const text = await response.text();
    // Without the route, a server may answer in HTML or plain text.
    const isJson = response.headers.get("content-type")?.includes("json");
    return { status: response.status, body: text && isJson ? JSON.parse(text) : null };
  };

  return {
    cookies,
    send,
    get: (path: string) => send("GET", path),
    post: (path: string, body?: unknown) => send("POST", path, body),
    put: (path: string, body?: unknown) => send("PUT", path, body),
    patch: (path: string, body?: unknown) => send("PATCH", path, body),
    del: (path: string, body?: unknown) => send("DELETE", path, body),
    signIn: (who: string, password = DEMO_PASSWORD) =>
      who.includes("@")
        ? send("POST", "/auth/sign-in/email", { email: who, password })
        : send("POST", "/auth/sign-in/username", { username: who, password }),
  };
}
