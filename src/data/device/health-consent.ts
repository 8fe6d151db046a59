import { createStore, del, entries, get, set } from "./stores";

// The phone's permission to read health data applies to the app, whoever is signed in. So each account has to give its
// own consent.

/**
 * "wanted": consented on a phone that had no health store yet. "refused": consented in the app, but denied the phone's
 * permission. Any value stored by older versions is a consent.
 */
export type HealthConsent = true | "wanted" | "refused" | "no";

const store = createStore("korvane-health-permission", "v1");
const PREFIX = "asked:";
const keyOf = (userId: string | null | undefined): string => PREFIX + (userId || "self");

/** An account's answer; undefined while it hasn't been asked. */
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
