import { type OnboardingPage, progressPages } from "./pages";

const START_PERCENT = 20;

/** The progress at a page. Without an account it ends at 90 %, since registration follows. */
export function progressAt(index: number, pages: readonly OnboardingPage[], isGuest: boolean) {
  const page = pages[index];
  const counted = progressPages(pages);
  const place = page ? counted.indexOf(page) + 1 : 0;
  const end = isGuest ? 90 : 100;
  return {
    current: page?.id === "done" ? counted.length : Math.max(1, place),
    total: counted.length,
    percent: Math.round(START_PERCENT + ((end - START_PERCENT) * index) / Math.max(1, pages.length - 1)),
  };
}
