import { useEffect, useState } from "react";
import { outboxCount } from "@/data/device/outbox";
import { onAppEvent } from "@/platform/events";

/** The number of queued entries, and whether they are being sent. */
export function useOutboxState(): { count: number; isFlushing: boolean } {
  const [count, setCount] = useState(0);
  const [isFlushing, setIsFlushing] = useState(false);
  useEffect(() => {
    // An event is newer than the count that is still being read.
    let isOutdated = false;
    const unsubscribes = [
      onAppEvent<{ count?: unknown } | undefined>("korvane:outbox-count", (detail) => {
        isOutdated = true;
        setCount(Number(detail?.count) || 0);
      }),
      onAppEvent<{ flushing?: unknown } | undefined>("korvane:outbox-flushing", (detail) =>
        setIsFlushing(Boolean(detail?.flushing)),
      ),
    ];
    outboxCount().then(
      (stored) => isOutdated || setCount(stored),
      () => undefined,
    );
    return () => {
      isOutdated = true;
      for (const unsubscribe of unsubscribes) unsubscribe();
    };
  }, []);
  return { count, isFlushing };
}
