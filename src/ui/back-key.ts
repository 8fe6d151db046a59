import { createContext, useContext, useEffect, useEffectEvent } from "react";
import { onBackKey } from "@/platform/back-key";
import type { BackListener, ListenForBack } from "@/platform/back-stack";

/** Subscribes to the back key. An `AppModal` has a stack of its own for its content. */
export const BackKeyContext = createContext<ListenForBack>(onBackKey);

/** Calls `listener` on a back press while `active`, unless a newer listener has handled it. */
export function useBackKey(active: boolean, listener: BackListener): void {
  const listen = useContext(BackKeyContext);
  const ask = useEffectEvent(listener);
  useEffect(() => (active ? listen(() => ask()) : undefined), [active, listen]);
}
