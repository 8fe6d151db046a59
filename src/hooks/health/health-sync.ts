import { getLocalDataOwner } from "@/data/device/data-owner";
import { readHealthStart } from "@/data/device/health-start";
import { ownedJob } from "@/data/device/owned-job";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import type { HealthDay } from "@/domain/health/records";
import { unwrap } from "@/domain/replies";
import { isHealthConnectPresent, isHealthConnectReady } from "@/platform/health-connect";
import { getAppleHealthStatus, saveAppleHealthDays } from "@/sync/on-device/health";
import { readHealthConnectDaily, requestHealthConnectAuthorization } from "./health-reader";

// Names with "AppleHealth" are those of the server's interface. They mean the health store of this phone.

/** "empty" is a success without any days. */
export type HealthSyncOutcome = "synced" | "empty" | "unsupported" | "denied" | "error";

export interface HealthConnection {
  connected: boolean;
  lastSyncAt: string | null;
  latestDay: HealthDay | null;
  /** The error if the status couldn't be read. The other fields are defaults then. */
  failure?: unknown;
}

const DAYS_READ = 30;

let lastError: string | null = null;

// Ready for use: no screen needs it yet.
/** The error of the latest sync, connection or permission request; null if there was none. */
export const lastAppleHealthError = (): string | null => lastError;

function messageOf(error: unknown): string {
  const { message, errorMessage } = (error ?? {}) as { message?: string; errorMessage?: string };
  if (message || errorMessage) return String(message || errorMessage);
  return (typeof error === "string" ? error : JSON.stringify(error)) || "unknown error";
}

function failure(step: string, job: string, error: unknown): "error" {
  lastError = `${step}: ${messageOf(error)}`;
  console.error(`[apple-health] ${job} failed:`, error);
  return "error";
}

/** Whether this build can read a health store, even if the phone has none. */
export const isAppleHealthAvailable = (): boolean => isHealthConnectPresent();

/** Imports the last days from the phone's health store, to the server or to this device. */
export async function syncAppleHealth(): Promise<HealthSyncOutcome> {
  if (!isAppleHealthAvailable()) return "unsupported";
  lastError = null;
  let step = "Requesting Apple Health access";
  try {
    if (!(await isHealthConnectReady())) return "unsupported";
    step = "Reading Apple Health";
    const job = getLocalDataOwner() ? ownedJob() : null;
    const { days, failed } = await readHealthConnectDaily(DAYS_READ);
    if (isLocalStorageMode()) {
      step = "Saving on this device";
      job?.check();
      await saveAppleHealthDays(days, failed);
    } else {
      step = "Sending to the server";
      const start = job && readHealthStart(job.owner);
      const shared = start ? days.filter(({ date }) => date && date >= start) : days;
      await integrations.appleHealthSync({ days: shared }, job?.options);
    }
    return days.length > 0 ? "synced" : "empty";
  } catch (error) {
    return failure(step, "sync", error);
  }
}

/** Requests the permissions only, and reads nothing yet. */
export async function requestAppleHealthAccess(
  job = "permission",
): Promise<"granted" | "denied" | "unsupported" | "error"> {
  if (!isAppleHealthAvailable()) return "unsupported";
  lastError = null;
  try {
    const { granted, unavailable } = await requestHealthConnectAuthorization();
    if (unavailable) return "unsupported";
    return granted ? "granted" : "denied";
  } catch (error) {
    return failure("Permission", job, error);
  }
}

/** Asks for access, then syncs. */
export async function connectAppleHealth(): Promise<HealthSyncOutcome> {
  const access = await requestAppleHealthAccess("connect");
  return access === "granted" ? syncAppleHealth() : access;
}

/** Whether a health store is connected, and when it was last synced. Never rejects. */
export async function readAppleHealthStatus(): Promise<HealthConnection> {
  const unknown = { connected: false, lastSyncAt: null, latestDay: null };
  try {
    const reply = isLocalStorageMode()
      ? await getAppleHealthStatus()
      : await integrations.appleHealthStatus();
    return { ...unknown, ...unwrap(reply) };
  } catch (failure) {
    return { ...unknown, failure };
  }
}
