import { watchDeviceSignals } from "./device-signals";

let installed = false;

/** Starts watching the device's signals. Called by the app's first import, before anything listens. */
export function installWebCompat(): void {
  if (installed) return;
  installed = true;
  watchDeviceSignals();
}
