import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";

let callers = 0;

/** Keeps the screen from dimming until the returned function is called. A phone or browser may refuse. */
export function keepAwake(): () => void {
  // One's end must not let the screen go dark for another.
  const tag = `korvane-active-screen-${++callers}`;
  const asked = activateKeepAwakeAsync(tag).catch(() => undefined);
  return () => void asked.then(() => deactivateKeepAwake(tag)).catch(() => undefined);
}
