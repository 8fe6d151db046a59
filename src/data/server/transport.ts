import { getCookie, storageAdapter } from "@better-auth/expo/client";
import { NO_CONNECTION } from "./exchange";
import { sessionStore } from "./session-store";

// On a phone the session travels in a header that the app writes itself. The authentication client keeps the
// cookie in the secure store; here it is read for all other requests.

const COOKIE = "korvane_cookie";
const SESSION_CACHE = "korvane_session_data";
const stored = storageAdapter(sessionStore);

export interface SessionRequest {
  headers: Record<string, string>;
  credentials: RequestCredentials;
}

const sessionCookie = async (): Promise<string> => getCookie(await stored.getItemAsync(COOKIE));

/** Whether the device knows by itself that nobody is signed in. */
export const holdsNoSession = async (): Promise<boolean> => !(await sessionCookie());

/**
 * What a request carries so that the server knows whose it is. While the cookie can't be read none goes out: without it
 * the server would say that the session has ended.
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

/** Repeats a sign-out that the server has not confirmed. A phone has nothing to repeat: its cookie is gone. */
export const finishSignOut = async (): Promise<Response | null> => null;
