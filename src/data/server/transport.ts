import { getCookie, storageAdapter } from "@better-auth/expo/client";
import { NO_CONNECTION } from "./exchange";
import { sessionStore } from "./session-store";

// On a phone, the app itself sends the session cookie as a header. The authentication client keeps it in the secure
// store, where it is read for all other requests.

const COOKIE = "korvane_cookie";
const SESSION_CACHE = "korvane_session_data";
const stored = storageAdapter(sessionStore);

export interface SessionRequest {
  headers: Record<string, string>;
  credentials: RequestCredentials;
}

const sessionCookie = async (): Promise<string> => getCookie(await stored.getItemAsync(COOKIE));

/** Whether the device knows without the server that nobody is signed in. */
export const hasNoSession = async (): Promise<boolean> => !(await sessionCookie());

/**
 * The session for a request. Rejects if the cookie can't be read: without it, the server would say that the session has
 * ended.
 */
export async function sessionRequest(): Promise<SessionRequest> {
  const cookie = await sessionCookie().catch((cause) => {
    throw new Error(NO_CONNECTION, { cause });
  });
  return { headers: cookie ? { Cookie: cookie } : {}, credentials: "omit" };
}

/** Sends a request of the authentication client, which has added the cookie already. */
export const authRequest = (
  _path: string,
  send: (credentials: RequestCredentials) => Promise<Response>,
): Promise<Response> => send("omit");

/** Removes the session from the device. */
export async function forgetSession(): Promise<void> {
  await stored.setItemAsync(COOKIE, "{}");
  await stored.setItemAsync(SESSION_CACHE, "{}");
}

/** Retries a sign-out that the server hasn't confirmed. On a phone that isn't needed, as the cookie is gone. */
export const finishSignOut = async (): Promise<Response | null> => null;
