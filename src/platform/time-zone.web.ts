import { onAppEvent } from "./events";
import { restartApp } from "./restart";
import { isRestartBlocked, whenRestartAllowed } from "./restart-block";

function currentZone(): string {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone ?? "";
  } catch {
    return "";
  }
}

const atStart = currentZone();
let noted = atStart;

export const timeZoneName = (): string => noted;

let callOff = () => {};

/** Offline, as after a flight, reloading would lose the page. */
const canLoad = (): Promise<boolean> =>
  fetch(window.location.href, { cache: "no-store" }).then(
    ({ ok }) => ok,
    () => false,
  );

function loadAnewOnceUnused(): void {
  callOff = whenRestartAllowed(async () => {
    if (!(await canLoad())) return;
    // Something may have been opened meanwhile.
    if (isRestartBlocked()) loadAnewOnceUnused();
    else void restartApp();
  });
}

// In a browser, dates follow a new time zone, but cached formatters keep the one in which the page was loaded.
onAppEvent("focus", () => {
  callOff();
  noted = currentZone();
  if (atStart && noted && noted !== atStart) loadAnewOnceUnused();
});
