import { expoClient } from "@better-auth/expo/client";
import { createAuthClient } from "better-auth/client";
import { inferAdditionalFields, twoFactorClient, usernameClient } from "better-auth/client/plugins";
import { API_ORIGIN } from "@/platform/server-origin";
import { fetchWithTimeout, isHtml, NO_CONNECTION, parseReply } from "./exchange";
import { sessionStore } from "./session-store";
import { readSessionUser, rememberSessionUser } from "./session-user";
import { authRequest, finishSignOut, forgetSession, hasNoSession } from "./transport";

const SESSION = "/get-session";
const TIMEOUT_MS = 20_000;
// Short, so that a sign-out doesn't hang if the server can't be reached.
const SIGN_OUT_TIMEOUT_MS = 5000;

/** How many sign-ins the server has answered. */
let signIns = 0;

/** The one client of the authentication service: sign-in and sign-up, two-factor codes, passwords, sessions. */
export const authClient = createAuthClient({
  baseURL: API_ORIGIN,
  plugins: [
    expoClient({ scheme: "korvane", storagePrefix: "korvane", storage: sessionStore }),
    usernameClient(),
    twoFactorClient(),
    inferAdditionalFields({ user: { phone: { type: "string", required: false } } }),
  ],
  sessionOptions: { refetchOnWindowFocus: false, refetchInterval: 0 },
  fetchOptions: {
    customFetchImpl: async (address, init) => {
      const path = new URL(String(address)).pathname;
      const timeoutMs = path.endsWith("/sign-out") ? SIGN_OUT_TIMEOUT_MS : TIMEOUT_MS;
      const before = { user: readSessionUser(), signIns };
      return authRequest(path, async (credentials) => {
        const { response, text } = await fetchWithTimeout(
          String(address),
          { ...init, credentials },
          timeoutMs,
        );
        const { status, statusText, headers } = response;
        const said = await text();
        if (response.ok) parseReply(said);
        else if (isHtml(said)) throw new Error(NO_CONNECTION);
        if (response.ok && /\/(sign-(in|up)|two-factor)\//.test(path)) signIns += 1;
        // Race: somebody has signed in since this request, whose response is about the former session, and would bring
        // back or delete its cookie.
        const isLate = signIns !== before.signIns || readSessionUser() !== before.user;
        if (path.endsWith(SESSION) && isLate) throw new Error(NO_CONNECTION);
        return new Response(said || null, { status, statusText, headers });
      });
    },
    // Called before the response's cookie is stored.
    onSuccess: ({ data }) => {
      const id: unknown = data?.user?.id;
      if (typeof id === "string") rememberSessionUser(id);
    },
  },
});

void finishSignOut().catch(() => undefined);

/** Whether it is certain that nobody is signed in: false also if the service gives no clear response. */
export async function isNobodySignedIn(): Promise<boolean> {
  try {
    if (await hasNoSession()) return true;
    const { data, error } = await authClient.getSession();
    return !error && data === null;
  } catch {
    return false;
  }
}

/** Ends the session. This device stops using it in any case; returns whether the server has ended it, too. */
export async function signOutOfService(): Promise<boolean> {
  try {
    const { error } = await authClient.signOut();
    return !error;
  } catch {
    return false;
  } finally {
    // Once more: a response that came in meanwhile may have renewed the cookie.
    await forgetSession();
    rememberSessionUser(null);
  }
}
