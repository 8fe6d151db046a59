import { API_ORIGIN } from "@/platform/server-origin";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { serially } from "../serially";
import { fetchWithTimeout } from "./exchange";
import type { SessionRequest } from "./transport";

// In a browser, a page can neither set nor delete the session cookie. So from a sign-out until the server has confirmed
// it, this mark keeps the cookie out of all other requests.
const MARK = "korvane.signOutUnconfirmed";
const SIGN_OUT_TIMEOUT_MS = 5000;

const credentials = (): RequestCredentials => (readDeviceItem(MARK) === null ? "same-origin" : "omit");

export const sessionRequest = async (): Promise<SessionRequest> => ({
  headers: {},
  credentials: credentials(),
});

/** Only the browser knows whether there is a cookie. But one that the mark keeps out doesn't count. */
export const hasNoSession = async (): Promise<boolean> => readDeviceItem(MARK) !== null;

type Send = (credentials: RequestCredentials) => Promise<Response>;

export async function authRequest(path: string, send: Send): Promise<Response> {
  try {
    if (path.endsWith("/sign-out")) return await signOut(send);
    // The sign-out has to be finished first: with credentials, the old cookie would be sent along; without them, the
    // browser would drop the new one.
    const unconfirmed = /\/sign-(in|up)\//.test(path) ? await finishSignOut() : null;
    return unconfirmed ?? (await send(credentials()));
  } catch (error) {
    // Each browser has its own message for a lost connection; screens expect the phone's.
    if (error instanceof TypeError) throw new Error("Network request failed", { cause: error });
    throw error;
  }
}

const signOut = (send: Send): Promise<Response> =>
  serially("sign-out", async () => {
    writeDeviceItem(MARK, "yes");
    const answer = await send("same-origin");
    if (answer.ok) writeDeviceItem(MARK, null);
    return answer;
  });

/** Retries a sign-out that the server hasn't confirmed; returns the response if it is refused again. */
export async function finishSignOut(): Promise<Response | null> {
  if (readDeviceItem(MARK) === null) return null;
  const answer = await signOut(async (withCookie) => {
    const { response } = await fetchWithTimeout(
      `${API_ORIGIN}/api/auth/sign-out`,
      {
        method: "POST",
        headers: { "Content-Type": "application/json" },
        body: "{}",
        credentials: withCookie,
      },
      SIGN_OUT_TIMEOUT_MS,
    );
    return response;
  });
  return answer.ok ? null : answer;
}

export const forgetSession = async (): Promise<void> => undefined;
