import { useState } from "react";

/**
 * Another try for whoever has pressed "Try again": until it has ended, nobody can press once more. What is read again by
 * itself doesn't show on the button.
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
