import { getCalendars } from "expo-localization";
import { onAppEvent } from "./events";
import { onceUnused } from "./in-use";
import { restartApp } from "./restart";

function currentZone(): string {
  try {
    return getCalendars()[0]?.timeZone ?? "";
  } catch {
    return "";
  }
}

const noted = currentZone();

/** The name of the time zone in which the app reckons its days ("Europe/Vienna"); empty when unknown. */
export const timeZoneName = (): string => noted;

let callOff = () => {};

// Until it starts anew, the app reckons in the zone in which it was started: Hermes never hears of another one.
onAppEvent("focus", () => {
  callOff();
  const zone = currentZone();
  if (noted && zone && zone !== noted) callOff = onceUnused(restartApp);
});
