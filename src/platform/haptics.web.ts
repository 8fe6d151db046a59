import type { HapticKind } from "./haptics";

/** A browser on a desk has nothing to answer a touch with. */
export function playHaptic(_kind: HapticKind): void {}
