import { isDeviceOnline } from "@/platform/lifecycle/device-signals";

// Classifies failed requests, for code that queues, retries or gives up. The functions look alike but differ on
// purpose: some check the status first, others the text, and only some include server errors.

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

/** The HTTP status; 0 without a response. */
export const failureStatus = (error: unknown): number => Number(asFailure(error).status ?? 0) || 0;

/** The error code, if the server or the app has given one. */
export function failureCode(error: unknown): string | null {
  const { code } = asFailure(error);
  return typeof code === "string" ? code : null;
}

/** True only when the device plainly says that it has no connection. */
export const isBrowserOffline = (): boolean => !isDeviceOnline();

/** Whether the error means that no response came, whatever the device says of its network. */
export function isLostConnection(error: unknown): boolean {
  // The app gives the code "OFFLINE" to its own message about a missing connection.
  if (["TIMEOUT", "OFFLINE"].includes(failureCode(error) ?? "")) return true;
  const text = textOf(error).toLowerCase();
  return failureStatus(error) === 0 && CONNECTION_TEXTS.some((part) => text.includes(part));
}

/**
 * Whether a retry may succeed later: no connection, no response, or a server error without a message. While the device
 * is offline, every error counts. So does a refusal whose text mentions a "network": callers have to check `isRefusal`.
 */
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

/** Whether there was no response at all. A server error counts as a response. */
export function isGenuineNetworkError(error: unknown): boolean {
  if (error === null || error === undefined) return false;
  if (failureCode(error) === "TIMEOUT") return true;
  if (failureStatus(error) > 0 || SERVER_FAILED.test(textOf(error))) return false;
  return isLikelyNetworkError(error);
}

export const isServerError = (error: unknown): boolean =>
  failureStatus(error) >= 500 || SERVER_FAILED.test(String(asFailure(error).message ?? ""));

export const isUnauthorizedError = (error: unknown): boolean => failureStatus(error) === 401;

/** Whether the server refuses the request for good: neither a new sign-in nor a retry helps. */
export const isRefusal = (error: unknown): boolean => {
  const status = failureStatus(error);
  return status >= 400 && status < 500 && ![401, 408, 429].includes(status);
};
