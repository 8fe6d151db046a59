import { playHaptic } from "@/platform/haptics";

/** The phone's answers to a touch. Nobody has to wait for them, and they never fail. */
export const haptics = {
  light: async () => playHaptic("light"),
  medium: async () => playHaptic("medium"),
  selection: async () => playHaptic("selection"),
  success: async () => playHaptic("success"),
  warning: async () => playHaptic("warning"),
  error: async () => playHaptic("error"),
};
