import { PlainError } from "@/data/device/plain-error";
import { translateOutsideReact } from "@/i18n/locale";
import { secureStore } from "@/platform/storage/secure-store";

function tell(cause: unknown): never {
  throw new PlainError(translateOutsideReact("mobile.secureStoreFailed"), { cause });
}

/** The end that the authentication client stores with the session's cookie. */
const SESSION_END = /(session_token":\{"value":"[^"]*","expires":)"[^"]*"/;

/**
 * The secure store for the session. Its errors are translated, as the sign-in shows them. The session's cookie is read
 * without its end, which only the server knows: any request may prolong a session there, but few responses tell. Who
 * uses the app every day would otherwise have to sign in again each week.
 */
export const sessionStore: typeof secureStore = {
  ...secureStore,
  getItemAsync: (key) =>
    secureStore.getItemAsync(key).then((value) => value?.replace(SESSION_END, "$1null") ?? null, tell),
  setItemAsync: (key, value) => secureStore.setItemAsync(key, value).catch(tell),
};
