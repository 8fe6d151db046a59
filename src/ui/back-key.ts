import { createContext, useContext, useEffect, useEffectEvent } from "react";
import { onBackKey } from "@/platform/back-key";
import type { BackListener, ListenForBack } from "@/platform/back-stack";

/** Who hears of the back key here. A page that lies over the app hands it round among its own. */
export const BackKeyContext = createContext<ListenForBack>(onBackKey);

/** Asks `listener` when someone goes back, as long as `active` holds. The newest is asked first. */
export function useBackKey(active: boolean, listener: BackListener): void {
  const listen = useContext(BackKeyContext);
  const ask = useEffectEvent(listener);
  useEffect(() => (active ? listen(() => ask()) : undefined), [active, listen]);
}
