import { useContext, useEffect, useEffectEvent, useRef, useState } from "react";
import { type DayKey, onNewDay, today } from "@/platform/today";
import { PageShownContext } from "@/ui/page-shown";
import { useIsCovered, useOnceUncovered } from "@/ui/sheet/SheetHost";

/**
 * Today, for a tab whose sheets correct what it shows: what was opened before midnight keeps its day, and the tab moves on
 * once nothing lies over it.
 */
export function useTabDay(): DayKey {
  const isShown = useContext(PageShownContext);
  const wasShown = useRef(isShown);
  const isCovered = useIsCovered();
  // What lies over the tab goes and comes back with it.
  const isLeftOpen = useRef(false);
  const [day, setDay] = useState(today);
  const moveOn = useEffectEvent(() => {
    if (!isCovered() && !isLeftOpen.current) setDay(today());
  });
  useEffect(() => onNewDay(() => moveOn()), []);
  useOnceUncovered(() => {
    if (wasShown.current && !isShown) isLeftOpen.current = true;
    moveOn();
  });
  useEffect(() => {
    wasShown.current = isShown;
    if (!isShown) return;
    isLeftOpen.current = false;
    moveOn();
  }, [isShown]);
  return day;
}
