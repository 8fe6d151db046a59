import { type RefCallback, useEffect, useState } from "react";
import type { HostInstance } from "react-native";
import {
  hasFocusedField,
  moveScreenReaderTo,
  STEP_STANDS_AFTER,
} from "@/platform/accessibility/screen-reader";

/**
 * Tracks the headings of a place, so that the screen reader can start at the first one: after the opening, and whenever
 * a step replaces another one. With `hasStep` even the first step does.
 */
export function createHeadings(hasStep = false) {
  const headings = new Set<HostInstance>();
  let isNext = hasStep;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const noteHeading: RefCallback<HostInstance> = (heading) => {
    // In browsers the cleanup of a text's `ref` isn't called, and each old heading would keep its whole sheet in memory.
    for (const old of headings) if (old.isConnected === false) headings.delete(old);
    if (heading) headings.add(heading);
    return () => void (heading && headings.delete(heading));
  };
  const readFromFirst = () => {
    const first = [...headings].find(({ isConnected }) => isConnected !== false);
    if (first && !hasFocusedField(first)) moveScreenReaderTo(first);
  };
  return {
    noteHeading,
    readFromFirst,
    noteStep: () => {
      clearTimeout(timer);
      if (isNext) timer = setTimeout(readFromFirst, STEP_STANDS_AFTER);
      isNext = true;
    },
    forgetSteps: () => {
      clearTimeout(timer);
      isNext = false;
    },
  };
}

/** The headings of a sheet. Its first step is read out with the opening. */
export function useHeadings(open: boolean) {
  const [headings] = useState(createHeadings);
  // biome-ignore lint/correctness/useExhaustiveDependencies: steps are forgotten whenever the sheet opens or closes
  useEffect(() => headings.forgetSteps, [headings, open]);
  return headings;
}
