import { type RefCallback, useEffect, useState } from "react";
import type { HostInstance } from "react-native";
import { isTypedInBelow, readFrom, STEP_STANDS_AFTER } from "@/platform/screen-reader";

/**
 * Knows the headings of a place, so that a screen reader can begin at the first of them: when the place has opened, and
 * again whenever another step has come in place of the last. With `hasStep` already the first one does.
 */
export function createHeadings(hasStep = false) {
  const headings = new Set<HostInstance>();
  let isNext = hasStep;
  let waiting: ReturnType<typeof setTimeout> | undefined;
  const noteHeading: RefCallback<HostInstance> = (heading) => {
    if (heading) headings.add(heading);
    return () => void (heading && headings.delete(heading));
  };
  const readFromFirst = () => {
    // In the browser a text doesn't tell when it goes.
    const first = [...headings].find(({ isConnected }) => isConnected !== false);
    if (first && !isTypedInBelow(first)) readFrom(first);
  };
  return {
    noteHeading,
    readFromFirst,
    noteStep: () => {
      clearTimeout(waiting);
      if (isNext) waiting = setTimeout(readFromFirst, STEP_STANDS_AFTER);
      isNext = true;
    },
    forgetSteps: () => {
      clearTimeout(waiting);
      isNext = false;
    },
  };
}

/** Those of a sheet. Its first step is read with the opening. */
export function useHeadings(open: boolean) {
  const [headings] = useState(createHeadings);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each opening begins anew, and nothing is read on its way out
  useEffect(() => headings.forgetSteps, [headings, open]);
  return headings;
}
