import { fillWithCopies } from "../copies";
import { type Line, settled, tabNamed } from "../line";

const MEASUREMENTS = 2000;
const WORKOUTS = 1000;

/** From the tap on the last tab until the first cards have been drawn. A string, since it runs in the page. */
const UNTIL_THE_CARDS = `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    if (document.querySelector('[aria-label^="Workout days"]'))
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - since)));
    else requestAnimationFrame(look);
  };
  [...document.querySelectorAll("[role=tab]")].at(-1).click();
  look();
})`;

/** The week from the persisted cache, with years of measurements and workouts behind it. */
export const healthOverview: Line = {
  name: "opening a week of health data from the persisted cache",
  unit: "ms",
  limit: 300,
  measure: async (place) => {
    await fillWithCopies(place, "measurements", MEASUREMENTS, "date");
    await fillWithCopies(place, "workouts", WORKOUTS, "workoutDate");
    const page = await place.openAs("mia", "/more");
    await page.getByText("Workout days").waitFor();
    await tabNamed(page, "Day").click();
    // The cache is persisted a moment later, and read again at the start.
    await page.waitForTimeout(2500);
    await page.reload();
    await settled(page);
    const app = await page.evaluate<number>(UNTIL_THE_CARDS);
    await page.context().close();
    return { app };
  },
};
