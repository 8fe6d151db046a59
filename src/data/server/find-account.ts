import { API_ORIGIN } from "@/platform/server-origin";

/** "idle" when nobody can say. */
export type AccountFinding = "idle" | "found" | "missing";

/**
 * Whether there is an account of this name or address. It asks past the usual road to the server: this is a courtesy,
 * whose failure is nobody's business.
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
