import { onAppEvent } from "./events";

function currentZone(): string {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone ?? "";
  } catch {
    return "";
  }
}

let noted = currentZone();

export const timeZoneName = (): string => noted;

// A browser's dates follow by themselves.
onAppEvent("focus", () => {
  noted = currentZone();
});
