import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";

let callers = 0;

/** Keeps the screen from dimming until the returned function is called. A phone or browser may refuse. */
export function keepAwake(): () => void {
  // Each caller has its own tag: when one ends, the screen stays on for the others.
  const tag = `korvane-active-screen-${++callers}`;
  const asked = activateKeepAwakeAsync(tag).catch(() => undefined);
  return () => void asked.then(() => deactivateKeepAwake(tag)).catch(() => undefined);
}
