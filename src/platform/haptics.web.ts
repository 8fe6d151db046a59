import type { HapticKind } from "./haptics";

/** A desktop browser has no haptic feedback. */
export function playHaptic(_kind: HapticKind): void {}
