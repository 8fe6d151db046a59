import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";

const TAG = "korvane-active-screen";

/** Keeps the screen from dimming until the returned function is called. A phone or browser may refuse. */
export function keepAwake(): () => void {
  const asked = activateKeepAwakeAsync(TAG).catch(() => undefined);
  return () => void asked.then(() => deactivateKeepAwake(TAG)).catch(() => undefined);
}
