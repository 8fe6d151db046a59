import { useEffect, useState } from "react";
import { outboxCount } from "@/data/device/outbox";
import { onAppEvent } from "@/platform/events";

/** How many entries wait to be sent, and whether they are being sent at this moment. */
export function useOutboxState(): { count: number; isFlushing: boolean } {
  const [count, setCount] = useState(0);
  const [isFlushing, setIsFlushing] = useState(false);
  useEffect(() => {
    // Whatever is told while the first answer is on its way is newer than that answer.
    let isTold = false;
    const stops = [
      onAppEvent<{ count?: unknown } | undefined>("korvane:outbox-count", (detail) => {
        isTold = true;
        setCount(Number(detail?.count) || 0);
      }),
      onAppEvent<{ flushing?: unknown } | undefined>("korvane:outbox-flushing", (detail) =>
        setIsFlushing(Boolean(detail?.flushing)),
      ),
    ];
    outboxCount().then(
      (stored) => isTold || setCount(stored),
      () => undefined,
    );
    return () => {
      isTold = true;
      for (const stop of stops) stop();
    };
  }, []);
  return { count, isFlushing };
}
