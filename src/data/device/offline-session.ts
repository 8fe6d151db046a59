import type { CurrentUser } from "@/domain/records";
import { now } from "@/platform/clock";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { LOCAL_MODE } from "./storage-mode";

// A client whose data live on this device only can open the app without the server, for a week after the server last
// confirmed who they are.

const SESSION = "korvane.offlineSession";
const NOTICE_SHOWN_AT = "korvane.offlineSessionNoticeShownAt";
const DAY_MS = 24 * 60 * 60 * 1000;
const VALID_MS = 7 * DAY_MS;

export interface OfflineSession {
  userId: string;
  role?: CurrentUser["role"];
  dataStorageMode?: CurrentUser["dataStorageMode"];
  name: string | null;
  onboardingCompleted: boolean;
  hasCoach: boolean;
  /** When the server last confirmed this user. */
  cachedAt: number;
}

/** A user record made on the device while the server can't be asked. */
export interface OfflineIdentity extends CurrentUser {
  id: string;
  profileCompleted: true;
  offlineSynthesized: true;
}

export const OFFLINE_IDENTITY_REFUSALS = {
  noSession: "no-session",
  expired: "expired",
  notClient: "not-client",
  notLocalMode: "not-local-mode",
  onboardingIncomplete: "onboarding-incomplete",
} as const;
type Refusal = (typeof OFFLINE_IDENTITY_REFUSALS)[keyof typeof OFFLINE_IDENTITY_REFUSALS];

/** Stores the user confirmed by the server, by default just now. */
export function rememberOfflineSession({
  userId,
  name,
  cachedAt = now(),
  ...user
}: Partial<OfflineSession>): void {
  if (!userId) return;
  const session: OfflineSession = {
    userId,
    role: user.role,
    dataStorageMode: user.dataStorageMode,
    name: name ?? null,
    onboardingCompleted: user.onboardingCompleted === true,
    hasCoach: user.hasCoach === true,
    cachedAt,
  };
  writeDeviceItem(SESSION, JSON.stringify(session));
}

export function readOfflineSession(): OfflineSession | null {
  try {
    const session: OfflineSession | null = JSON.parse(readDeviceItem(SESSION) ?? "null");
    return session?.userId && session.cachedAt ? session : null;
  } catch {
    return null;
  }
}

export function clearOfflineSession(): void {
  writeDeviceItem(SESSION, null);
  writeDeviceItem(NOTICE_SHOWN_AT, null);
}

const timeLeft = (session: OfflineSession | null): number =>
  session ? Math.max(0, session.cachedAt + VALID_MS - now()) : 0;

export const isOfflineSessionValid = (session = readOfflineSession()): boolean => timeLeft(session) > 0;

export const daysUntilOfflineSessionExpiry = (session = readOfflineSession()): number =>
  Math.ceil(timeLeft(session) / DAY_MS);

/** Whether to tell the user today how long the app still works without the server. */
export const isDailyOfflineNoticeDue = (session = readOfflineSession()): boolean =>
  isOfflineSessionValid(session) && now() - (Number(readDeviceItem(NOTICE_SHOWN_AT)) || 0) >= DAY_MS;

export const markDailyOfflineNoticeShown = (): void => void writeDeviceItem(NOTICE_SHOWN_AT, String(now()));

type Resolved =
  { identity: OfflineIdentity; refusedBecause: null } | { identity: null; refusedBecause: Refusal };

const refused = (because: keyof typeof OFFLINE_IDENTITY_REFUSALS): Resolved => ({
  identity: null,
  refusedBecause: OFFLINE_IDENTITY_REFUSALS[because],
});

/** The user to go on with while the server can't be reached, or why there is none. */
export function resolveOfflineIdentity(session = readOfflineSession()): Resolved {
  if (!session) return refused("noSession");
  if (!isOfflineSessionValid(session)) return refused("expired");
  if (session.role !== "client") return refused("notClient");
  if (session.dataStorageMode !== LOCAL_MODE) return refused("notLocalMode");
  if (!session.onboardingCompleted) return refused("onboardingIncomplete");
  const identity: OfflineIdentity = {
    id: session.userId,
    role: "client",
    name: session.name,
    dataStorageMode: LOCAL_MODE,
    onboardingCompleted: true,
    profileCompleted: true,
    hasCoach: false,
    awaitingCoachApproval: false,
    storageChoiceAvailable: false,
    offlineSynthesized: true,
  };
  return { identity, refusedBecause: null };
}

export const offlineIdentity = (session = readOfflineSession()): OfflineIdentity | null =>
  resolveOfflineIdentity(session).identity;

export const isSynthesizedIdentity = (user: object | null | undefined): boolean =>
  user !== null && user !== undefined && "offlineSynthesized" in user && user.offlineSynthesized === true;

/**
 * For `useMe`, wherever the app checks who is signed in: refetched at every mount, tried offline too, and never
 * retried.
 */
export const IDENTITY_QUERY_OPTIONS = {
  retry: false,
  refetchOnMount: "always",
  networkMode: "offlineFirst",
} as const;

// The server is there but too busy to say who is signed in.
const BUSY = [408, 429];

/** Whether the error leaves open who is signed in. A clear response such as 401 doesn't. */
export function isIdentityUnreachable(error: unknown): boolean {
  if (!error) return false;
  const status = typeof error === "object" && "status" in error ? error.status : undefined;
  return typeof status !== "number" || status >= 500 || BUSY.includes(status);
}
