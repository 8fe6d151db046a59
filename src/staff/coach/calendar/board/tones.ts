import { cancelledSessionTone, sessionTones } from "@/ui/theme/palettes";
import { isValidSessionType } from "../appointments";

/** The colours of an appointment: those of its type, unless it is cancelled. */
export function toneOf({ type, status }: { type: string; status: string }, isDark: boolean) {
  if (status === "cancelled") return cancelledSessionTone(isDark);
  return sessionTones(isDark)[isValidSessionType(type) ? type : "online"];
}
