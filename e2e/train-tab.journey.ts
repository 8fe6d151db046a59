import assert from "node:assert/strict";
import { journey } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { finishWorkout } from "./training-tab";
import { until } from "./until";

const DAY = 24 * 60 * 60 * 1000;

journey("a Train tab that can't be loaded shows an error instead of a missing plan", async (visit) => {
  const { page, platform, openAs } = visit;
  const faults = ["/programs", "/routines", "/workout-logs"];
  for (const path of faults) await platform.control.fault({ method: "GET", path, status: 500 });
  await openAs("mia", "/train");
  const retry = page.getByRole("button", { name: "Try again" });
  await retry.waitFor();
  for (const promise of ["No plan yet", "Rest day", "Lift today to set your first record."])
    assert.equal(await page.getByText(promise).count(), 0, promise);
  assert.equal(await page.getByLabel(/missed|rest day/).count(), 0);
  await platform.control.clearFaults();
  // Until the program has loaded, it isn't known which of its days is due, and the tab offers no other one.
  const program = { method: "GET", path: "/programs/:id" };
  await platform.control.fault({ ...program, hold: true });
  await retry.click();
  await page.getByText("New records", { exact: true }).waitFor();
  await until(async () => (await platform.control.requests(program)).length > 0, "The program isn't read");
  const start = page.getByRole("button", { name: "Start workout" });
  assert.equal(await start.count(), 0);
  await platform.control.clearFaults();
  await start.waitFor();
});

journey("an error doesn't flicker during automatic retries, and goes with a success", async (visit) => {
  const { page, platform, openAs } = visit;
  for (const path of ["/programs", "/routines", "/workout-logs"])
    await platform.control.fault({ method: "GET", path, status: 503 });
  await openAs("mia", "/train");
  const retry = page.getByRole("button", { name: "Try again", disabled: false }).first();
  await retry.waitFor();
  // The app retries within this time.
  const hasBlinked = await retry.waitFor({ state: "detached", timeout: 14_000 }).then(
    () => true,
    () => false,
  );
  assert.equal(hasBlinked, false);
  await platform.control.clearFaults();
  await page.getByRole("button", { name: "Start workout" }).waitFor();
});

journey("a client who has never opened the Train tab can train while the server is down", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("mia", "/day");
  // The plans are prefetched and persisted, like all that the Day tab shows.
  for (const path of ["/workout-logs", "/musculature/status", "/routines", "/programs/:id"])
    await until(
      async () =>
        (await platform.control.requests({ method: "GET", path })).some(({ status }) => status === 200),
      `${path} isn't read ahead`,
    );
  await page.waitForLoadState("networkidle");
  await page.waitForTimeout(5000);
  await platform.control.fault({ path: "/*", status: 503 });
  await page.reload();
  await page.getByRole("tab", { name: "Train" }).click();
  await page.getByRole("button", { name: "Start workout" }).click();
  await page.getByRole("button", { name: "Next exercise", exact: true }).waitFor();
  assert.equal(await page.getByRole("button", { name: "Try again" }).count(), 0);
});

journey(
  "a program's day that can't be loaded shows its name, and starting it shows the server's error",
  async ({ page, platform, openAs }) => {
    const error = "This day is closed";
    await platform.control.fault({ method: "GET", path: "/routines/:id", status: 403, body: { error } });
    // A program that only lists its days.
    await page.route(/\/api\/programs\/[^/?]+$/, async (route) => {
      const response = await route.fetch();
      const { data } = await response.json();
      const routines = data.routines.map(({ exercises: _, ...day }: { exercises: unknown }) => day);
      await route.fulfill({ response, json: { data: { ...data, routines } } });
    });
    await openAs("mia", "/day");
    const press = (name: string | RegExp) => page.getByRole("button", { name }).last().click();
    const refused = page.getByText(error);
    const isRefused = async () => {
      await refused.waitFor();
      await refused.waitFor({ state: "detached" });
    };
    await page.getByRole("button", { name: "Open training" }).filter({ hasText: "Day 3" }).waitFor();
    await press(/^Start$/);
    await isRefused();
    await press(/^Log$/);
    await page.getByRole("menuitem", { name: "Activity", exact: true }).click();
    await press(/Day 3/);
    await isRefused();
    await press(/^Close$/);
    await page.getByRole("tab", { name: "Train", exact: true }).click();
    await page.getByText("Day 3", { exact: true }).last().waitFor();
    await press(/^Start workout$/);
    await isRefused();
  },
);

journey(
  "a finished workout can be viewed on its day, and the next day offers the next one",
  async (visit) => {
    const { page, openAs } = visit;
    await page.addInitScript(MOVABLE_CLOCK);
    await openAs("mia", "/train");
    await page.getByRole("button", { name: "Start workout" }).click();
    await page.getByLabel("Mark set 1 as done").click();
    const press = (name: string) => page.getByRole("button", { name, exact: true }).last().click();
    await finishWorkout(page);
    await press("Save and end workout");
    await press("Done");
    await press("View summary");
    await page.getByText("Difficulty rated 5/10").waitFor();
    await press("Done");
    await page.getByRole("button", { name: "New workout" }).waitFor();
    await page.evaluate(`sleepFor(${DAY})`);
    await page.getByRole("button", { name: "Start workout" }).waitFor();
  },
);

journey("a client without a plan is offered to create one", async ({ page, openAs }) => {
  await openAs("noah", "/train");
  await page.getByText("No plan yet").waitFor();
  await page.getByRole("button", { name: "Build a workout" }).click();
  await page.getByRole("checkbox").first().waitFor();
});

journey("a client who deletes their only program can create a new one at once", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("noah", "/train");
  const press = (name: string) => page.getByRole("button", { name, exact: true }).last().click();
  const pick = page.getByRole("checkbox", { name: /^Barbell bench press/ }).first();
  await press("Build a workout");
  await pick.click();
  await press("Save (1)");
  await press("Start routine");
  await page.getByLabel("Mark set 1 as done").click();
  await finishWorkout(page);
  await press("Save and end workout");
  await press("Done");
  await press("New workout");
  await press("More");
  // Until the workouts are refetched, the former day still refers to the program.
  await platform.control.fault({ method: "GET", path: "/routines", delay: 1500 });
  await page.getByText("Delete program", { exact: true }).click();
  await press("Yes, delete");
  await page.getByText("Program deleted").waitFor();
  await press("New workout");
  await pick.waitFor();
});
