import { getLocalDataOwner } from "@/data/device/data-owner";
import { createStore, get, set } from "@/data/device/stores";
import { mayReadHealthConnect } from "@/hooks/health/health-reader";
import {
  connectAppleHealth,
  type HealthSyncOutcome,
  isAppleHealthAvailable,
  syncAppleHealth,
} from "@/hooks/health/health-sync";
import { now } from "@/platform/clock";
import { isHealthConnectReady } from "@/platform/health-connect";
import { subscribeToVisibility } from "@/platform/visibility";

const answers = createStore("korvane-health-permission", "v1");
const EXPLAINED = "explained";

/** The person has read why the app wants health data, so the first request needs no question before it. */
export const rememberHealthPermissionExplained = (): Promise<void> => set(EXPLAINED, true, answers);

const askedKey = (userId?: string | null) => `asked:${userId || "self"}`;

/** The person has answered the phone's request for access, whatever they said: it isn't made again by itself. */
export const rememberHealthAccessAsked = (userId?: string | null): Promise<void> =>
  set(askedKey(userId), true, answers);

interface FirstRequest {
  userId?: string | null;
  /** Asks whether to connect at all; null when the question went away without an answer. */
  confirmFirstRequest?: () => Promise<boolean | null>;
}

/** Whose first request is under way or was made in this run of the app. */
const requested = new Set<string>();

/** Connects because the person has pressed a button for it: from then on the app doesn't ask by itself. */
export async function connectHealthByButton(): Promise<HealthSyncOutcome> {
  const userId = getLocalDataOwner();
  const asked = askedKey(userId);
  // At once: the way back from the phone's dialog starts a background attempt.
  requested.add(asked);
  const outcome = await connectAppleHealth();
  if (outcome === "unsupported") requested.delete(asked);
  else await rememberHealthAccessAsked(userId).catch(() => undefined);
  return outcome;
}

/** One attempt without the person's doing; says whether new values came in. */
export async function syncHealthInBackground({
  userId,
  confirmFirstRequest,
}: FirstRequest = {}): Promise<boolean> {
  if (!isAppleHealthAvailable()) return false;
  const asked = askedKey(userId);
  // To sync without being allowed to read anything would count as connected.
  if (await get(asked, answers))
    return (await mayReadHealthConnect()) && (await syncAppleHealth()) === "synced";

  // On a phone without a health store a yes would lead nowhere: the question waits until there is one.
  if (!(await isHealthConnectReady()) || requested.has(asked)) return false;
  requested.add(asked);
  try {
    const isWanted =
      (await get(EXPLAINED, answers)) || !confirmFirstRequest ? true : await confirmFirstRequest();
    if (isWanted === null) {
      requested.delete(asked);
      return false;
    }
    const outcome = isWanted ? await connectAppleHealth() : "denied";
    await rememberHealthAccessAsked(userId);
    return outcome === "synced";
  } catch (error) {
    requested.delete(asked);
    throw error;
  }
}

const PAUSE_MS = 60_000;

/** Keeps the client's health data current while the app is in use. Gives back what ends it. */
export function startHealthAutoSync({
  onSynced,
  ...request
}: FirstRequest & { onSynced?: () => void } = {}): () => void {
  let isStopped = false;
  let isRunning = false;
  let startedAt = Number.NEGATIVE_INFINITY;

  const run = async () => {
    if (isStopped || isRunning || Math.abs(now() - startedAt) < PAUSE_MS) return;
    isRunning = true;
    startedAt = now();
    try {
      if ((await syncHealthInBackground(request)) && !isStopped) onSynced?.();
    } catch (error) {
      console.warn("[health-auto-sync] failed:", error);
    } finally {
      isRunning = false;
    }
  };

  const stopListening = subscribeToVisibility((visibility) => {
    if (visibility === "visible") run();
  });
  // The first screen is drawn before the phone is busy with this.
  const first = setTimeout(run, 0);
  return () => {
    isStopped = true;
    clearTimeout(first);
    stopListening();
  };
}
