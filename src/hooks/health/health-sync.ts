import { getLocalDataOwner } from "@/data/device/data-owner";
import { readHealthStart } from "@/data/device/health-start";
import { ownedJob } from "@/data/device/owned-job";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import type { HealthDay } from "@/domain/health/records";
import { unwrap } from "@/domain/replies";
import { isHealthConnectPresent, isHealthConnectReady } from "@/platform/health-connect";
import { getAppleHealthStatus, saveAppleHealthDays } from "../device/health";
import { readHealthConnectDaily, requestHealthConnectAuthorization } from "./health-reader";

// Some names here speak of another health store than this phone's: they are those of the server's interface.

/** "empty" is a success without a day to show for it. */
export type HealthSyncOutcome = "synced" | "empty" | "unsupported" | "denied" | "error";

export interface HealthConnection {
  connected: boolean;
  lastSyncAt: string | null;
  latestDay: HealthDay | null;
  /** What the question failed with: then this is no answer but what stands in for one. */
  failure?: unknown;
}

const DAYS_READ = 30;

let lastError: string | null = null;

// Nothing uses this yet.
/** What went wrong in the latest sync, connection or question for access; null when nothing did. */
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

/** Whether this build can read a health store, be there one on the phone or not. */
export const isAppleHealthAvailable = (): boolean => isHealthConnectPresent();

/** Reads the last days from the phone's health store and keeps them where the client's data live. */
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

/** Asks the person to let the app read, without reading yet. */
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

/** Whether a health store is connected and when it last told something. Never fails. */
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
