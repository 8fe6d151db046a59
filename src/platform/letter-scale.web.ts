let known: number | undefined;

/** What stands for the phone's letter size in a browser of phone size: `text-size-adjust` on the page. */
function ofPage(): number {
  if (known === undefined) {
    const adjust = getComputedStyle(document.documentElement).getPropertyValue("text-size-adjust");
    known = Math.max(1, Number.parseFloat(adjust) / 100 || 1);
  }
  return known;
}

/** It doesn't change while the page is open. */
export const useLetterScale = (): number => ofPage();
