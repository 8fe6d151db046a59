import type { ReactNode } from "react";
import { useLetterScale } from "@/platform/letter-scale";
import { isOneWord } from "./text-of";

/** From here on many a name is longer than its line, and two texts have no room side by side. */
const LARGE = 1.3;

export const useHasLargeLetters = (): boolean => useLetterScale() >= LARGE;

/**
 * How many lines the label of a button has at the most. Large ones take all that they need: a button that doesn't say
 * what it does can't be used.
 */
export const useMostLabelLines = (label: ReactNode): number | undefined =>
  useHasLargeLetters() && !isOneWord(label) ? undefined : 1;

/**
 * A height or width round text, where it has to be known before it is drawn: at least `least`, and as much as the
 * letters need, which take `letters` at their usual size.
 */
export const useRoomForLetters = (letters: number, least: number): number =>
  Math.max(least, Math.ceil(letters * useLetterScale()));

/** How much more than usual that is; 0 for letters at their usual size. */
export const useGrowthOfLetters = (letters: number): number => useRoomForLetters(letters, letters) - letters;
