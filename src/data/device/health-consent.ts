import { createStore, del, entries, get, set } from "./stores";

// The phone gives its health data to whoever uses the app. So each account has to say for itself that it wants them.

/**
 * "wanted" has said yes on a phone that had no health store yet; "refused" has said yes to the app and then not let it
 * read. What older versions have stored is a yes.
 */
export type HealthConsent = true | "wanted" | "refused" | "no";

const store = createStore("korvane-health-permission", "v1");
const PREFIX = "asked:";
const keyOf = (userId: string | null | undefined): string => PREFIX + (userId || "self");

/** What an account has said; undefined while it hasn't been asked. */
export const readHealthConsent = (userId?: string | null): Promise<HealthConsent | undefined> =>
  get<HealthConsent>(keyOf(userId), store);

export const rememberHealthConsent = (userId: string | null | undefined, consent: HealthConsent) =>
  set(keyOf(userId), consent, store);

export const forgetHealthConsent = (userId: string): Promise<void> => del(keyOf(userId), store);

/** Whether another account of this phone gets its health data. */
export const isHealthSharedByOther = async (userId?: string | null): Promise<boolean> =>
  (await entries<string, unknown>(store)).some(
    ([key, consent]) => key.startsWith(PREFIX) && key !== keyOf(userId) && consent === true,
  );
