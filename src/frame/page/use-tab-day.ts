import { useContext, useEffect, useEffectEvent, useRef, useState } from "react";
import { type DayKey, onNewDay, today } from "@/platform/today";
import { PageShownContext } from "@/ui/page-shown";
import { useIsCovered, useOnceUncovered } from "@/ui/sheet/SheetHost";

/**
 * Updates what a tab shows as time passes: `move` is called when `onTime` fires, or once nothing lies over the tab any
 * more. It has to check itself whether there is anything to do.
 */
export function useRunWhenUncovered(onTime: (listener: () => void) => () => void, move: () => void): void {
  const isShown = useContext(PageShownContext);
  const wasShown = useRef(isShown);
  const isCovered = useIsCovered();
  // Overlays are hidden and restored together with their tab.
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
 * Today, for a tab whose sheets edit what it shows: a sheet opened before midnight keeps its day, and the tab changes
 * once nothing lies over it.
 */
export function useTabDay(): DayKey {
  const [day, setDay] = useState(today);
  useRunWhenUncovered(onNewDay, () => setDay(today()));
  return day;
}
