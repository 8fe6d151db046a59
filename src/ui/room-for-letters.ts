import { useLetterScale } from "@/platform/letter-scale";

/**
 * A height or width round text, where it has to be known before it is drawn: at least `least`, and as much as the
 * letters need, which take `letters` at their usual size.
 */
export const useRoomForLetters = (letters: number, least: number): number =>
  Math.max(least, Math.ceil(letters * useLetterScale()));
