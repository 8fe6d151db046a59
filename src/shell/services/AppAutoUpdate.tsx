import { useEffect } from "react";
import { applyUpdate, downloadUpdate, updatesEnabled } from "@/platform/lifecycle/app-updates";
import { HEARS_WITHIN, isRestartBlocked } from "@/platform/lifecycle/restart-block";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";

let checking = false;
let downloaded = false;

const warn = (what: string, error: unknown) =>
  console.warn(`[updates] ${what} failed:`, (error as Error)?.message ?? error);

export async function downloadAvailableUpdate(): Promise<void> {
  if (!updatesEnabled() || checking || downloaded) return;
  checking = true;
  try {
    downloaded = await downloadUpdate();
  } catch (error) {
    warn("background update", error);
  } finally {
    checking = false;
  }
}

/** Restarts the app with a downloaded update, unless something open or half written would be lost. */
export async function applyDownloadedUpdate(): Promise<boolean> {
  if (!updatesEnabled() || !downloaded || isRestartBlocked()) return false;
  try {
    await applyUpdate();
    return true;
  } catch (error) {
    warn("applying update", error);
    return false;
  }
}

export function AppAutoUpdate() {
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const renew = async () => {
      if (!(await applyDownloadedUpdate())) void downloadAvailableUpdate();
    };
    void downloadAvailableUpdate();
    const stop = subscribeToVisibility((visibility) => {
      clearTimeout(timer);
      if (visibility === "visible") timer = setTimeout(renew, HEARS_WITHIN);
    });
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, []);
  return null;
}
