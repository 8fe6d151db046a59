import { useEffect, useState } from "react";

/** Steps that follow a moment later. They end with their screen, and when `cancel` is called. */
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
