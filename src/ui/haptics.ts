import { playHaptic } from "@/platform/haptics";

/** Haptic feedback: fire and forget, never rejects. */
export const haptics = {
  light: async () => playHaptic("light"),
  medium: async () => playHaptic("medium"),
  selection: async () => playHaptic("selection"),
  success: async () => playHaptic("success"),
  warning: async () => playHaptic("warning"),
  error: async () => playHaptic("error"),
};
