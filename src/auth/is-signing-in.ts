import { createValueStore } from "@/platform/value-store";

/**
 * True while the user is signing in, registering, or on the way to their home. Meanwhile the entry keeps its page and
 * doesn't navigate by itself, even if it lies beneath the page for the second factor.
 */
export const isSigningIn = createValueStore(false);

/**
 * Runs a sign-in. If that resolves to true, the app is leaving the entry: `isSigningIn` stays true until the entry
 * unmounts.
 */
export async function runSignIn(signIn: () => Promise<boolean>): Promise<void> {
  isSigningIn.set(true);
  let isLeaving = false;
  try {
    isLeaving = await signIn();
  } finally {
    if (!isLeaving) isSigningIn.set(false);
  }
}
