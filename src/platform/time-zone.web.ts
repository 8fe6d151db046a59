import { onAppEvent } from "./events";
import { isInUse, onceUnused } from "./in-use";
import { restartApp } from "./restart";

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

/** Without a connection, as after a flight, a page that loads anew is gone. */
const canLoad = (): Promise<boolean> =>
  fetch(window.location.href, { cache: "no-store" }).then(
    ({ ok }) => ok,
    () => false,
  );

function loadAnewOnceUnused(): void {
  callOff = onceUnused(async () => {
    if (!(await canLoad())) return;
    // Something may have been opened meanwhile.
    if (isInUse()) loadAnewOnceUnused();
    else void restartApp();
  });
}

// A browser's dates follow by themselves, but formats that are made once keep the zone in which the page was loaded.
onAppEvent("focus", () => {
  callOff();
  noted = currentZone();
  if (atStart && noted && noted !== atStart) loadAnewOnceUnused();
});
