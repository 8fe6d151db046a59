import { useEffect, useState } from "react";

/** Timeouts that are cleared on unmount, and by `cancel`. */
export function useDelayedSteps() {
  const [steps] = useState(() => {
    const timers = new Set<ReturnType<typeof setTimeout>>();
    const cancel = () => {
      for (const timer of timers) clearTimeout(timer);
      timers.clear();
    };
    const after = (ms: number, step: () => void) => void timers.add(setTimeout(step, ms));
    return { after, cancel };
  });
  useEffect(() => steps.cancel, [steps]);
  return steps;
}
