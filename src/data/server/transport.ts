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

const SESSION_END = /(session_token=[^,]*?);\s*max-age=[1-9]\d*/i;

/**
 * Sends a request of the authentication client, which has added the cookie already. The session's cookie is stored
 * without its end, which only the server knows: any request may prolong a session there, but few responses tell. Who
 * uses the app every day would otherwise have to sign in again each week.
 */
export async function authRequest(
  _path: string,
  send: (credentials: RequestCredentials) => Promise<Response>,
): Promise<Response> {
  const response = await send("omit");
  const cookies = response.headers.get("set-cookie");
  if (cookies) response.headers.set("set-cookie", cookies.replace(SESSION_END, "$1"));
  return response;
}

/** Removes the session from the device. */
export async function forgetSession(): Promise<void> {
  await stored.setItemAsync(COOKIE, "{}");
  await stored.setItemAsync(SESSION_CACHE, "{}");
}

/** Retries a sign-out that the server hasn't confirmed. On a phone that isn't needed, as the cookie is gone. */
export const finishSignOut = async (): Promise<Response | null> => null;
