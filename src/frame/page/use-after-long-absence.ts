import { now } from "@/platform/clock";
import { onAppEvent } from "@/platform/events";
import { useRunWhenUncovered } from "./use-tab-day";

export const LONG_ABSENCE_MS = 60 * 60_000;

let returnedAt = 0;
onAppEvent("focus", () => {
  returnedAt = now();
});
const onReturn = (listener: () => void) => onAppEvent("focus", listener);

/**
 * Calls `begin` when the user returns to the app an hour or more after `since`. While a sheet lies over the tab, that
 * waits.
 */
export function useAfterLongAbsence(since: number, begin: () => void): void {
  useRunWhenUncovered(onReturn, () => {
    if (returnedAt - since >= LONG_ABSENCE_MS) begin();
  });
}
