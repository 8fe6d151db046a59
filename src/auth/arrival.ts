import { createValueStore } from "@/platform/value-store";

/**
 * Somebody is signing in, registering, or on the way to their home. For that long the entry keeps the page that it
 * shows and leads nowhere by itself, also while it lies beneath the page for the second factor.
 */
export const arrival = createValueStore(false);

/** Runs a sign-in; `true` says that it leads away from the entry, which then stays as it is until it is gone. */
export async function arrive(signIn: () => Promise<boolean>): Promise<void> {
  arrival.set(true);
  let isLeaving = false;
  try {
    isLeaving = await signIn();
  } finally {
    if (!isLeaving) arrival.set(false);
  }
}
