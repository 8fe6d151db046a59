import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { clearClientIntent } from "@/data/device/client-intent";
import { leaveEndedSession } from "@/hooks/session";
import { resetToEntry } from "./navigation";

const LONGEST_SIGN_OUT_MS = 20_000;

/** The server has plainly said that nobody is signed in: the device forgets who was here, and the entry opens. */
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

  // The wipe makes the identity be read again, and refused again: once is enough.
  const isLeaving = useRef(false);
  useEffect(() => {
    if (!isRefused || isLeaving.current) return;
    isLeaving.current = true;
    clearClientIntent();
    void leaveEndedSession(client)
      .catch(() => true)
      .then((isEnded) => {
        if (!isHere.current) return;
        // Whoever signs out or deletes their account is led out by that, once all of it is done. Unless it fails.
        if (isEnded) resetToEntry();
        else rescue.current = setTimeout(resetToEntry, LONGEST_SIGN_OUT_MS);
      });
  }, [isRefused, client]);
}
