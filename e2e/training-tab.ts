import type { Page } from "playwright-core";
import { atMost } from "./timeouts";
import { until } from "./until";

/** Opens the plan from the Train tab, whatever today holds. */
export const openPlan = (page: Page) =>
  page.getByRole("button", { name: /^(Edit plan|View plan|Build a workout|New workout)$/ }).click();

/** Resolves when the page has loaded all files that a workout needs, which it does in idle moments. */
export const workoutFilesLoaded = (page: Page) =>
  Promise.all(
    ["TrainTabScreen", "WorkoutSessionSheet", "WorkoutRpeSheet"].map((name) =>
      page.waitForResponse((reply) => reply.url().includes(name), { timeout: atMost(60) }),
    ),
  );

/** Resolves when the phone has copied the programs: offline only the copies can be trained and changed. */
export const programsCopied = (page: Page) =>
  until(
    () =>
      page.evaluate(() => Object.keys(localStorage).some((key) => key.startsWith("korvane.programMirror."))),
    "The programs aren't copied",
    { seconds: 60 },
  );

/** Goes on to the last exercise and ends the workout there. */
export async function finishWorkout(page: Page): Promise<void> {
  const next = page.getByRole("button", { name: "Next exercise", exact: true });
  const finish = page.getByRole("button", { name: "Finish workout", exact: true });
  await next.or(finish).first().waitFor();
  while (await next.isVisible()) await next.click();
  await finish.click();
}
