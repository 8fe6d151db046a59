import { useLetterScale } from "@/platform/letter-scale";

/** From here on many a name is longer than its line, and two texts have no room side by side. */
const LARGE = 1.3;

export const useHasLargeLetters = (): boolean => useLetterScale() >= LARGE;

/**
 * A height or width round text, where it has to be known before it is drawn: at least `least`, and as much as the
 * letters need, which take `letters` at their usual size.
 */
export const useRoomForLetters = (letters: number, least: number): number =>
  Math.max(least, Math.ceil(letters * useLetterScale()));
