import { useContext, useEffect, useEffectEvent, useRef, useState } from "react";
import { type DayKey, onNewDay, today } from "@/platform/today";
import { PageShownContext } from "@/ui/page-shown";
import { useIsCovered, useOnceUncovered } from "@/ui/sheet/SheetHost";

/**
 * Lets what a tab shows move on with the time: `move` is called when that comes, or once nothing lies over the tab any
 * more. It has to see by itself whether there is anything to do.
 */
export function useMovingOn(onTime: (listener: () => void) => () => void, move: () => void): void {
  const isShown = useContext(PageShownContext);
  const wasShown = useRef(isShown);
  const isCovered = useIsCovered();
  // What lies over the tab goes and comes back with it.
  const isLeftOpen = useRef(false);
  const moveOn = useEffectEvent(() => {
    if (!isCovered() && !isLeftOpen.current) move();
  });
  useEffect(() => onTime(() => moveOn()), [onTime]);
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
}

/**
 * Today, for a tab whose sheets correct what it shows: what was opened before midnight keeps its day, and the tab moves on
 * once nothing lies over it.
 */
export function useTabDay(): DayKey {
  const [day, setDay] = useState(today);
  useMovingOn(onNewDay, () => setDay(today()));
  return day;
}
