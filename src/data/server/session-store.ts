import { PlainError } from "@/data/device/plain-error";
import { translateOutsideReact } from "@/i18n/locale";
import { secureStore } from "@/platform/storage/secure-store";

function tell(cause: unknown): never {
  throw new PlainError(translateOutsideReact("mobile.secureStoreFailed"), { cause });
}

/** The secure store for the session. Its errors are translated, as the sign-in shows them. */
export const sessionStore: typeof secureStore = {
  ...secureStore,
  getItemAsync: (key) => secureStore.getItemAsync(key).catch(tell),
  setItemAsync: (key, value) => secureStore.setItemAsync(key, value).catch(tell),
};
