import { useState } from "react";

/** What stands for the phone's letter size in a browser of phone size: `text-size-adjust` on the page. */
function ofPage(): number {
  const adjust = getComputedStyle(document.documentElement).getPropertyValue("text-size-adjust");
  return Math.max(1, Number.parseFloat(adjust) / 100 || 1);
}

/** It doesn't change while the page is open. */
export const useLetterScale = (): number => useState(ofPage)[0];
