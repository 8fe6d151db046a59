import { getLocalDataOwner } from "@/data/device/data-owner";
import {
  type HealthConsent,
  isHealthSharedByOther,
  readHealthConsent,
  rememberHealthConsent,
} from "@/data/device/health-consent";
import { mayReadHealthConnect } from "@/hooks/health/health-reader";
import {
  connectAppleHealth,
  type HealthSyncOutcome,
  isAppleHealthAvailable,
  syncAppleHealth,
} from "@/hooks/health/health-sync";
import { now } from "@/platform/clock";
import { isHealthConnectReady } from "@/platform/health-connect";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";

interface FirstRequest {
  userId?: string | null;
  /** Asks whether to connect at all; null if the question was closed without an answer. */
  confirmFirstRequest?: (isSharedByOther: boolean) => Promise<boolean | null>;
}

/** The accounts whose first request is in progress or was made in this run of the app. */
const requested = new Set<string>();
const nameOf = (userId?: string | null): string => userId || "self";

const CONSENTS = { unsupported: "wanted", denied: "refused" } as const;

/** Stores that the account has consented in the app, and whether the phone has let it read. */
export const rememberHealthWanted = (
  userId: string | null | undefined,
  outcome: HealthSyncOutcome | "granted",
): Promise<void> =>
  rememberHealthConsent(userId, CONSENTS[outcome as keyof typeof CONSENTS] ?? true).catch(() => undefined);

/** Connects at the press of a button. From then on the app doesn't ask by itself. */
export async function connectHealthByButton(): Promise<HealthSyncOutcome> {
  const userId = getLocalDataOwner();
  // Before connecting: the return from the phone's dialog starts a background sync.
  requested.add(nameOf(userId));
  const outcome = await connectAppleHealth();
  if (outcome === "unsupported") requested.delete(nameOf(userId));
  await rememberHealthWanted(userId, outcome);
  return outcome;
}

/**
 * Syncs if the account has consented and the app may read something. Otherwise the attempt would count as connected.
 */
async function syncAgain(userId: string | null | undefined, consent: HealthConsent): Promise<boolean> {
  if (consent === "no" || !(await mayReadHealthConnect())) return false;
  // After a refusal, the phone's settings may have been changed to let the app read. But if another account shares its
  // health data, that was perhaps meant for the other one.
  if (consent === "refused" && (await isHealthSharedByOther(userId))) return false;
  const isSynced = (await syncAppleHealth()) === "synced";
  if (isSynced && consent === "refused") await rememberHealthConsent(userId, true);
  return isSynced;
}

/** One automatic sync; returns whether there were new values. */
export async function syncHealthInBackground({
  userId,
  confirmFirstRequest,
}: FirstRequest = {}): Promise<boolean> {
  if (!isAppleHealthAvailable()) return false;
  const consent = await readHealthConsent(userId);
  if (consent && consent !== "wanted") return syncAgain(userId, consent);

  // Not on a phone without a health store, where consent would have no effect: the question waits until there is one.
  const name = nameOf(userId);
  if (!(await isHealthConnectReady()) || requested.has(name)) return false;
  requested.add(name);
  try {
    const isSharedByOther = await isHealthSharedByOther(userId);
    const isDecided = consent === "wanted" && !isSharedByOther;
    const isWanted = isDecided || !confirmFirstRequest || (await confirmFirstRequest(isSharedByOther));
    if (isWanted === null) {
      requested.delete(name);
      return false;
    }
    if (!isWanted) {
      await rememberHealthConsent(userId, "no");
      return false;
    }
    const outcome = await connectAppleHealth();
    await rememberHealthWanted(userId, outcome);
    return outcome === "synced";
  } catch (error) {
    requested.delete(name);
    throw error;
  }
}

const PAUSE_MS = 60_000;

/** Keeps the client's health data current while the app is in use; returns the function that ends it. */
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
  // Deferred, so that the first screen is rendered before the sync starts.
  const first = setTimeout(run, 0);
  return () => {
    isStopped = true;
    clearTimeout(first);
    stopListening();
  };
}
