import { useEffect, useState } from "react";

function createLatestRequest() {
  let running: AbortController | undefined;
  const abort = () => running?.abort();
  return {
    abort,
    /** The signal for a new request; the one before it is broken off. */
    begin(): AbortSignal {
      abort();
      running = new AbortController();
      return running.signal;
    },
  };
}

/** For requests of which only the last one counts. It is broken off, too, when the component goes away. */
export function useLatestRequest() {
  const [latest] = useState(createLatestRequest);
  useEffect(() => latest.abort, [latest]);
  return latest;
}
