import { useLetterScale } from "./letter-scale";
import { LEAST_SHARE, type ShrinkingLine } from "./shrinking-line";

const shrinking = (least: number, scale: number) => (line: unknown) => {
  if (!(line instanceof HTMLElement)) return undefined;
  // The browser tells the size of large letters, and would make them larger once more.
  const size = Number.parseFloat(getComputedStyle(line).fontSize) / scale;
  const fit = () => {
    line.style.fontSize = `${size}px`;
    let share = 1;
    // A unit in the line keeps its size, so that the figure has to shrink further than the first time.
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
    // Whoever measures it next begins with its own size.
    line.style.fontSize = `${size}px`;
  };
};

/** The browser's element is measured whenever its place or its text changes. */
export function useShrinkToFit(_text: string, least = LEAST_SHARE): ShrinkingLine {
  const scale = useLetterScale();
  return { share: 1, props: { ref: shrinking(least / scale, scale) } };
}
