import { useEffect } from "react";
import { holdInUse } from "@/platform/in-use";

/** Keeps the app from restarting by itself while something is open. */
export function useInUse(open: boolean): void {
  useEffect(() => (open ? holdInUse() : undefined), [open]);
}
