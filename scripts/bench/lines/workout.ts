import type { Page } from "playwright-core";
import { openPlan } from "../../../e2e/training-tab";
import { fillWithCopies } from "../copies";
import { type Line, milliseconds, type Place, settled } from "../line";

const [EXERCISES, SETS, WORKOUTS] = [12, 8, 500];
const DIGITS = "123456789012345";

/** The first day of mia's plan, as long as workouts get, under way. */
async function openWorkout(place: Place): Promise<Page> {
  const { control } = place.platform;
  const day = (await control.records("routines")).find(({ id }) => id === "program-mia-day-1") as unknown as {
    id: string;
    exercises: { id: string; setRows: object[] }[];
  };
  const exercises = Array.from({ length: EXERCISES }, (_, order) => {
    const row = day.exercises[order % day.exercises.length];
    const setRows = Array.from({ length: SETS }, (_, set) => ({
      id: `${order} ${set}`,
      weight: 20,
      reps: 8,
      setNumber: set + 1,
    }));
    return { ...row, id: `bench-row-${order}`, order, sets: SETS, setRows };
  });
  await control.putRecord({ table: "routines", row: { ...day, exercises } as never });
  await fillWithCopies(place, "workouts", WORKOUTS, "workoutDate");
  const page = await place.openAs("mia", "/train");
  await settled(page);
  await openPlan(page);
  await page.getByLabel("Start routine").click();
  await page.getByLabel(`Mark set ${SETS} as done`).waitFor();
  await page.getByText("3 routines").waitFor({ state: "detached" });
  await page.waitForTimeout(1000);
  return page;
}

const line = (name: string, limit: number, measure: (page: Page) => Promise<number>): Line => ({
  name: `in a workout of ${EXERCISES} exercises with ${SETS} sets: ${name}`,
  unit: "ms",
  limit,
  times: 3,
  measure: async (place) => {
    const page = await openWorkout(place);
    const app = await measure(page);
    await page.context().close();
    await place.platform.control.reset();
    return { app };
  },
});

/** A string, since it runs in the page. */
const UNTIL_CHECKED = `new Promise((resolve) => {
  const check = document.querySelector("[aria-label='Mark set 2 as done']");
  const since = performance.now();
  const look = () => {
    if (check.getAttribute("aria-checked") === "true") requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  check.click();
  look();
})`;

/** A string, since it runs in the page. After a workout of today, the poster offers a new one. */
const UNTIL_THE_POSTER = `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    if (document.querySelector("[aria-label='Edit plan'], [aria-label='View summary']"))
      requestAnimationFrame(() => resolve(performance.now() - since));
    else requestAnimationFrame(look);
  };
  [...document.querySelectorAll("[role=tab]")].find((tab) => tab.textContent === "Train").click();
  look();
})`;

const trainTab: Line = {
  name: `the tap on “Train” until its poster shows, with ${WORKOUTS} workouts in the cache`,
  unit: "ms",
  limit: 150,
  times: 3,
  measure: async (place) => {
    await fillWithCopies(place, "workouts", WORKOUTS, "workoutDate");
    const page = await place.openAs("mia", "/train");
    await page.getByText("New records").waitFor();
    // The cache is persisted now and then, and the files of the other tabs are loaded in idle moments.
    await page.waitForTimeout(3000);
    const loaded = page.waitForResponse((reply) => reply.url().includes("TrainTabScreen"));
    await page.goto(`${place.platform.origin}/day`);
    await Promise.all([settled(page), loaded]);
    await page.waitForTimeout(2000);
    const app = await page.evaluate<number>(UNTIL_THE_POSTER);
    await page.context().close();
    await place.platform.control.reset();
    return { app };
  },
};

export const workoutLines: Line[] = [
  trainTab,
  line("a typed digit", 50, async (page) => {
    const field = page.getByLabel("Set 3 weight in kg");
    await field.fill("");
    const time = await milliseconds(async () => {
      await page.keyboard.type(DIGITS);
      await page.waitForFunction(
        (typed) =>
          (document.querySelector("[aria-label='Set 3 weight in kg']") as HTMLInputElement).value === typed,
        DIGITS,
      );
    });
    return time / DIGITS.length;
  }),
  line("a tick until it shows", 100, (page) => page.evaluate<number>(UNTIL_CHECKED)),
];
