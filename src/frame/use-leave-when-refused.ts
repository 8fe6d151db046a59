import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { clearClientIntent } from "@/data/device/client-intent";
import { leaveEndedSession } from "@/hooks/session";
import { resetToEntry } from "./navigation";

/** The server has plainly said that nobody is signed in: the device forgets who was here, and the entry opens. */
export function useLeaveWhenRefused(isRefused: boolean): void {
  const client = useQueryClient();

  const isHere = useRef(false);
  useEffect(() => {
    isHere.current = true;
    return () => {
      isHere.current = false;
    };
  }, []);

  // The wipe makes the identity be read again, and refused again: once is enough.
  const isLeaving = useRef(false);
  useEffect(() => {
    if (!isRefused || isLeaving.current) return;
    isLeaving.current = true;
    clearClientIntent();
    // Whoever signs out or deletes their account is led out by that, once all of it is done.
    void leaveEndedSession(client)
      .catch(() => true)
      .then((leadsOut) => leadsOut && isHere.current && resetToEntry());
  }, [isRefused, client]);
}
