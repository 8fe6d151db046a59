import type { Page } from "playwright-core";

/** Opens the plan from the Train tab, whatever today holds. */
export const openPlan = (page: Page) =>
  page.getByRole("button", { name: /^(Edit plan|View plan|Build a workout|New workout)$/ }).click();

/** Settles when the browser build holds all that a workout needs. Its files come in quiet moments. */
export const workoutFilesLoaded = (page: Page) =>
  Promise.all(
    ["TrainTabScreen", "WorkoutSessionSheet", "WorkoutRpeSheet"].map((name) =>
      page.waitForResponse((reply) => reply.url().includes(name)),
    ),
  );
