import { isDeviceOnline } from "@/platform/device-signals";

// What a failed request means, for all that queue, repeat or give up. The functions look alike and differ on purpose:
// some look at the status first, others at the text, and only some count a server that has failed.

interface Failure {
  message?: unknown;
  status?: unknown;
  code?: unknown;
}

const CONNECTION_TEXTS = [
  "fetch failed",
  "could not connect",
  "timed out",
  "network request failed",
  "failed to fetch",
  "networkerror",
  "load failed",
  "network",
];
const SERVER_FAILED = /failed \(5\d\d\)/i;

const asFailure = (error: unknown): Failure => (typeof error === "object" && error !== null ? error : {});
const textOf = (error: unknown): string => String(asFailure(error).message || (error ?? ""));

/** The status that the server has answered with; 0 when there was no answer. */
export const failureStatus = (error: unknown): number => Number(asFailure(error).status ?? 0) || 0;

/** The name of the failure, where the server or the app gives it one. */
export function failureCode(error: unknown): string | null {
  const { code } = asFailure(error);
  return typeof code === "string" ? code : null;
}

/** True only when the device plainly says that it has no connection. */
export const isBrowserOffline = (): boolean => !isDeviceOnline();

/** What a request fails with when nothing comes back, whatever the device says of its network. */
export function isLostConnection(error: unknown): boolean {
  // The app gives the code "OFFLINE" to its own message about a missing connection.
  if (["TIMEOUT", "OFFLINE"].includes(failureCode(error) ?? "")) return true;
  const text = textOf(error).toLowerCase();
  return failureStatus(error) === 0 && CONNECTION_TEXTS.some((part) => text.includes(part));
}

/** The request may be worth another try later: no connection, no answer, or a server that fails without a word. */
export function isLikelyNetworkError(error: unknown): boolean {
  if (!error) return false;
  if (isBrowserOffline()) return true;
  if (failureCode(error) === "TIMEOUT") return true;
  const text = textOf(error).toLowerCase();
  return (
    CONNECTION_TEXTS.some((part) => text.includes(part)) ||
    SERVER_FAILED.test(text) ||
    text.includes("failed (0)")
  );
}

/** Nobody answered: a server that answered with a failure doesn't count. */
export function isGenuineNetworkError(error: unknown): boolean {
  if (error === null || error === undefined) return false;
  if (failureCode(error) === "TIMEOUT") return true;
  if (failureStatus(error) > 0 || SERVER_FAILED.test(textOf(error))) return false;
  return isLikelyNetworkError(error);
}

export const isServerError = (error: unknown): boolean =>
  failureStatus(error) >= 500 || SERVER_FAILED.test(String(asFailure(error).message ?? ""));

export const isUnauthorizedError = (error: unknown): boolean => failureStatus(error) === 401;

/** The server has said no, and will say so again: no other sign-in and no later try helps. */
export const isRefusal = (error: unknown): boolean => {
  const status = failureStatus(error);
  return status >= 400 && status < 500 && ![401, 408, 429].includes(status);
};
