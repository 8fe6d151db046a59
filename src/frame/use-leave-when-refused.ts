import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { clearClientIntent } from "@/data/device/client-intent";
import { leaveEndedSession } from "@/hooks/session";
import { resetToEntry } from "./navigation";

const LONGEST_SIGN_OUT_MS = 20_000;

/**
 * For when the server has plainly said that nobody is signed in: clears the device of the last user, and opens the
 * entry.
 */
export function useLeaveWhenRefused(isRefused: boolean): void {
  const client = useQueryClient();

  const isHere = useRef(false);
  const rescue = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    isHere.current = true;
    return () => {
      isHere.current = false;
      clearTimeout(rescue.current);
    };
  }, []);

  // Only once: clearing the device refetches the user, which is refused again.
  const isLeaving = useRef(false);
  useEffect(() => {
    if (!isRefused || isLeaving.current) return;
    isLeaving.current = true;
    clearClientIntent();
    void leaveEndedSession(client)
      .catch(() => true)
      .then((isEnded) => {
        if (!isHere.current) return;
        // During a sign-out or the deletion of an account, these open the entry when they are done. The timeout is for
        // when they fail.
        if (isEnded) resetToEntry();
        else rescue.current = setTimeout(resetToEntry, LONGEST_SIGN_OUT_MS);
      });
  }, [isRefused, client]);
}
