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

/** A gesture's answer, felt and heard. */
export function feedback(kind: FeedbackKind): void {
  if (Object.hasOwn(KINDS, kind)) KINDS[kind]();
}
