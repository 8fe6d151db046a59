import { expoClient } from "@better-auth/expo/client";
import { createAuthClient } from "better-auth/client";
import { inferAdditionalFields, twoFactorClient, usernameClient } from "better-auth/client/plugins";
import { API_ORIGIN } from "@/platform/server-origin";
import { exchange, isPage, NO_CONNECTION, parsed } from "./exchange";
import { sessionStore } from "./session-store";
import { readSessionUser, rememberSessionUser } from "./session-user";
import { authRequest, finishSignOut, forgetSession, holdsNoSession } from "./transport";

const SESSION = "/get-session";
const DEADLINE_MS = 20_000;
// Whoever signs out doesn't wait for a server that can't be reached.
const SIGN_OUT_DEADLINE_MS = 5000;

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
      const deadline = path.endsWith("/sign-out") ? SIGN_OUT_DEADLINE_MS : DEADLINE_MS;
      const asker = readSessionUser();
      return authRequest(path, async (credentials) => {
        const { response, text } = await exchange(String(address), { ...init, credentials }, deadline);
        const { status, statusText, headers } = response;
        const said = await text();
        if (response.ok) parsed(said);
        else if (isPage(said)) throw new Error(NO_CONNECTION);
        // It speaks of whoever was here before, and would bring their cookie back.
        if (path.endsWith(SESSION) && readSessionUser() !== asker) throw new Error(NO_CONNECTION);
        return new Response(said || null, { status, statusText, headers });
      });
    },
    // Heard before the cookie of the answer is stored.
    onSuccess: ({ data }) => {
      const id: unknown = data?.user?.id;
      if (typeof id === "string") rememberSessionUser(id);
    },
  },
});

void finishSignOut().catch(() => undefined);

/** Whether it is certain that nobody is signed in. No answer from the service, or an unclear one, says nothing. */
export async function isNobodySignedIn(): Promise<boolean> {
  try {
    if (await holdsNoSession()) return true;
    const { data, error } = await authClient.getSession();
    return !error && data === null;
  } catch {
    return false;
  }
}

/** Ends the session. The device forgets it in every case; the answer says whether the server knows as well. */
export async function signOutOfService(): Promise<boolean> {
  try {
    const { error } = await authClient.signOut();
    return !error;
  } catch {
    return false;
  } finally {
    // Once more, for an answer that came in meanwhile and renewed the cookie.
    await forgetSession();
    rememberSessionUser(null);
  }
}
