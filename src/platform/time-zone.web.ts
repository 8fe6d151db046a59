import { onAppEvent } from "./events";
import { restartApp } from "./lifecycle/restart";
import { isRestartBlocked, whenRestartAllowed } from "./lifecycle/restart-block";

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

let cancelRestart = () => {};

/** Offline, as after a flight, reloading would lose the page. */
const canLoad = (): Promise<boolean> =>
  fetch(window.location.href, { cache: "no-store" }).then(
    ({ ok }) => ok,
    () => false,
  );

function reloadOnceAllowed(): void {
  cancelRestart = whenRestartAllowed(async () => {
    if (!(await canLoad())) return;
    // Something may have been opened meanwhile.
    if (isRestartBlocked()) reloadOnceAllowed();
    else void restartApp();
  });
}

// In a browser, dates follow a new time zone, but cached formatters keep the one in which the page was loaded.
onAppEvent("focus", () => {
  cancelRestart();
  noted = currentZone();
  if (atStart && noted && noted !== atStart) reloadOnceAllowed();
});
