import { useState } from "react";

/**
 * The state of a "Try again" button, which is disabled until the retry has ended. Automatic retries don't show on it.
 */
export function useRetry(onRetry: () => unknown): { isRetrying: boolean; retry: () => Promise<void> } {
  const [isRetrying, setIsRetrying] = useState(false);
  const retry = async () => {
    setIsRetrying(true);
    await onRetry();
    setIsRetrying(false);
  };
  return { isRetrying, retry };
}
