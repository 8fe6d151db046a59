import { haptics } from "./haptics";
import { uiSounds } from "./sounds";

const KINDS = {
  tick: () => {
    haptics.selection();
    uiSounds.tick();
  },
  select: () => {
    haptics.light();
  },
  advance: () => {
    haptics.medium();
  },
};

export type FeedbackKind = keyof typeof KINDS;

/** Haptic and sound feedback for a gesture. */
export function feedback(kind: FeedbackKind): void {
  if (Object.hasOwn(KINDS, kind)) KINDS[kind]();
}
