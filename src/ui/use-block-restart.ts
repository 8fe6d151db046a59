import { useEffect } from "react";
import { blockRestart } from "@/platform/lifecycle/restart-block";

/** Keeps the app from restarting by itself while something is open. */
export function useBlockRestart(open: boolean): void {
  useEffect(() => (open ? blockRestart() : undefined), [open]);
}
