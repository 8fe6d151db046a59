import type { ReactNode } from "react";
import { useFontScale } from "@/platform/text/font-scale";
import { isOneWord } from "./text-of";

/** The system font scale from which many names overflow their line, and two texts don't fit side by side. */
const LARGE = 1.3;

export const useHasLargeFont = (): boolean => useFontScale() >= LARGE;

/** Maximum lines of a button's label. Large fonts have no limit: a button with a truncated label can't be used. */
export const useMaxLabelLines = (label: ReactNode): number | undefined =>
  useHasLargeFont() && !isOneWord(label) ? undefined : 1;

/**
 * Precomputes a height or width around text: `letters`, the size of the text at the usual font size, scaled by the
 * system's font size, but at least `least`.
 */
export const useFontScaledSize = (letters: number, least: number): number =>
  Math.max(least, Math.ceil(letters * useFontScale()));

/** The growth over the usual size; 0 at the usual font size. */
export const useFontScaleGrowth = (letters: number): number => useFontScaledSize(letters, letters) - letters;
