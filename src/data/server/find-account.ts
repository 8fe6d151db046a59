import { API_ORIGIN } from "@/platform/server-origin";

/** "idle" if that can't be told. */
export type AccountFinding = "idle" | "found" | "missing";

/**
 * Whether there is an account with this name or address. Doesn't use `api`: this is only a convenience, whose failure
 * should be neither reported nor shown.
 */
export async function findAccount(identifier: string, signal?: AbortSignal): Promise<AccountFinding> {
  try {
    const response = await fetch(`${API_ORIGIN}/api/auth/check-email`, {
      method: "POST",
      headers: { "Content-Type": "application/json" },
      body: JSON.stringify({ identifier }),
      signal,
    });
    const { exists } = response.ok ? await response.json() : { exists: undefined };
    return exists === true ? "found" : exists === false ? "missing" : "idle";
  } catch {
    return "idle";
  }
}
