import { useEffect, useState } from "react";

function createLatestRequest() {
  let running: AbortController | undefined;
  const abort = () => running?.abort();
  return {
    abort,
    /** Aborts the previous request, and returns the signal for a new one. */
    begin(): AbortSignal {
      abort();
      running = new AbortController();
      return running.signal;
    },
  };
}

/** For requests of which only the latest counts. It is also aborted on unmount. */
export function useLatestRequest() {
  const [latest] = useState(createLatestRequest);
  useEffect(() => latest.abort, [latest]);
  return latest;
}
