import { useFontScale } from "./font-scale";
import { LEAST_SHARE, type ShrinkingLine } from "./shrinking-line";

const shrinking = (least: number, scale: number) => (line: unknown) => {
  if (!(line instanceof HTMLElement)) return undefined;
  // The browser reports the scaled size, and would scale it again.
  const size = Number.parseFloat(getComputedStyle(line).fontSize) / scale;
  const fit = () => {
    line.style.fontSize = `${size}px`;
    let share = 1;
    // Repeated, since a unit in the line keeps its size, so that the figure has to shrink further.
    for (let round = 0; round < 6 && line.scrollWidth > line.clientWidth; round++) {
      // A little less than fits: the browser rounds both widths.
      share = Math.max(least, share * (line.clientWidth / line.scrollWidth - 0.02));
      line.style.fontSize = `${size * share}px`;
    }
  };
  const ofPlace = new ResizeObserver(fit);
  const ofText = new MutationObserver(fit);
  ofPlace.observe(line);
  ofText.observe(line, { characterData: true, childList: true, subtree: true });
  return () => {
    ofPlace.disconnect();
    ofText.disconnect();
    // Reset, so that the next measurement begins with the original size.
    line.style.fontSize = `${size}px`;
  };
};

/** The browser's element is measured whenever its place or its text changes. */
export function useShrinkToFit(_text: string, least = LEAST_SHARE): ShrinkingLine {
  const scale = useFontScale();
  return { share: 1, props: { ref: shrinking(least / scale, scale) } };
}
