let known: number | undefined;

/** The font scale of a mobile browser: `text-size-adjust` of the page. */
function ofPage(): number {
  if (known === undefined) {
    const adjust = getComputedStyle(document.documentElement).getPropertyValue("text-size-adjust");
    known = Math.max(1, Number.parseFloat(adjust) / 100 || 1);
  }
  return known;
}

/** It doesn't change while the page is open. */
export const useFontScale = (): number => ofPage();
