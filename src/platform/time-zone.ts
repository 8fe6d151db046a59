import { getCalendars } from "expo-localization";
import { onAppEvent } from "./events";
import { restartApp } from "./lifecycle/restart";
import { whenRestartAllowed } from "./lifecycle/restart-block";

function currentZone(): string {
  try {
    return getCalendars()[0]?.timeZone ?? "";
  } catch {
    return "";
  }
}

const noted = currentZone();

/** The name of the time zone in which the app calculates its days ("Europe/Vienna"); empty when unknown. */
export const timeZoneName = (): string => noted;

let cancelRestart = () => {};

// Restarts the app in a new time zone: Hermes keeps the one in which it was started.
onAppEvent("focus", () => {
  cancelRestart();
  const zone = currentZone();
  if (noted && zone && zone !== noted) cancelRestart = whenRestartAllowed(restartApp);
});
