import { watchDeviceSignals } from "./device-signals";

let installed = false;

/** Puts the device layer in place. The first import of the app calls it, before anything listens. */
export function installWebCompat(): void {
  if (installed) return;
  installed = true;
  watchDeviceSignals();
}
