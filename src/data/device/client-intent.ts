import { sessionStorage } from "@/platform/storage/device-storage";

const KEY = "korvane.clientAuth";

/** Remembers, for this run of the app, that a client is signing in. */
export function markClientIntent(): void {
  try {
    sessionStorage.setItem(KEY, "1");
  } catch {
    // Then the app doesn't know, and asks.
  }
}

export function clearClientIntent(): void {
  try {
    sessionStorage.removeItem(KEY);
  } catch {
    // The note ends with this run of the app anyway.
  }
}

// Ready for use: no screen needs it yet.
export function readClientIntent(): boolean {
  try {
    return sessionStorage.getItem(KEY) === "1";
  } catch {
    return false;
  }
}
