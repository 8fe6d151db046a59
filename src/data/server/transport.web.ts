import { serially } from "@/platform/serially";
import { API_ORIGIN } from "@/platform/server-origin";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { exchange } from "./exchange";
import type { SessionRequest } from "./transport";

// In a browser the cookie belongs to the browser: a page can neither write it into a request nor delete it. So
// from a sign-out until the server has confirmed it, this mark keeps the cookie out of every other request.
const MARK = "korvane.signOutUnconfirmed";
const SIGN_OUT_DEADLINE_MS = 5000;

const credentials = (): RequestCredentials => (readDeviceItem(MARK) === null ? "same-origin" : "omit");

export const sessionRequest = async (): Promise<SessionRequest> => ({
  headers: {},
  credentials: credentials(),
});

/** Only the browser knows whether there is a cookie. But none that the mark keeps out says who is here. */
export const holdsNoSession = async (): Promise<boolean> => readDeviceItem(MARK) !== null;

type Send = (credentials: RequestCredentials) => Promise<Response>;

export async function authRequest(path: string, send: Send): Promise<Response> {
  try {
    if (path.endsWith("/sign-out")) return await signOut(send);
    // A new sign-in would take the old session's cookie along, and its answer would be thrown away with it.
    const unconfirmed = /\/sign-(in|up)\//.test(path) ? await finishSignOut() : null;
    return unconfirmed ?? (await send(credentials()));
  } catch (error) {
    // Browsers word a lost connection each in their own way; screens know the wording of the phone.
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

/** Repeats a sign-out that the server has not confirmed. Gives its answer when it refuses again. */
export async function finishSignOut(): Promise<Response | null> {
  if (readDeviceItem(MARK) === null) return null;
  const answer = await signOut(async (withCookie) => {
    const { response } = await exchange(
      `${API_ORIGIN}/api/auth/sign-out`,
      {
        method: "POST",
        headers: { "Content-Type": "application/json" },
        body: "{}",
        credentials: withCookie,
      },
      SIGN_OUT_DEADLINE_MS,
    );
    return response;
  });
  return answer.ok ? null : answer;
}

export const forgetSession = async (): Promise<void> => undefined;
