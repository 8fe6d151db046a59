import { useEffect, useState } from "react";
import { outboxCount } from "@/data/device/outbox";
import { onAppEvent } from "@/platform/events";

/** The number of queued entries, and whether they are being sent. */
export function useOutboxState(): { count: number; isFlushing: boolean } {
  const [count, setCount] = useState(0);
  const [isFlushing, setIsFlushing] = useState(false);
  useEffect(() => {
    // An event is newer than the count that is still being read.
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
