import { emitAppEvent } from "../events";

export const isDeviceOnline = (): boolean => navigator.onLine !== false;

export function watchDeviceSignals(): void {
  window.addEventListener("online", () => emitAppEvent("online"));
  window.addEventListener("offline", () => emitAppEvent("offline"));
  window.addEventListener("focus", () => emitAppEvent("focus"));
  document.addEventListener("visibilitychange", () => {
    if (document.visibilityState === "visible") emitAppEvent("focus");
  });
}
