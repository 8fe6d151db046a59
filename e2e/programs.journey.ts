import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { StoredProgram, StoredRoutine } from "../dev-platform/training";
import { journey } from "./app";
import { finishWorkout, openPlan, programsCopied, workoutFilesLoaded } from "./training-tab";
import { until } from "./until";

/** A program as someone sees and changes it. */
function programOn(page: Page) {
  const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
  const press = (name: string | RegExp) => button(name).last().click();
  return {
    button,
    press,
    open: () => openPlan(page),
    pick: async (...names: string[]) => {
      for (const name of names)
        await page
          .getByRole("checkbox", { name: new RegExp(`^${name}`) })
          .first()
          .click();
    },
    /** The menu of an exercise. */
    choose: async (exercise: string, entry: string) => {
      // Nothing behind a sheet can be found by role until it has closed.
      await button(/, Edit sets$/)
        .first()
        .waitFor();
      const rows = await button(/, Edit sets$/).evaluateAll((all) => all.map((one) => one.ariaLabel));
      const place = rows.findIndex((label) => label?.startsWith(exercise));
      // The program's own menu comes first.
      await button("More")
        .nth(place + 1)
        .click();
      await page.getByText(entry, { exact: true }).click();
    },
    /** The exercises from top to bottom. */
    order: () => button(/, Edit sets$/).evaluateAll((all) => all.map((one) => one.ariaLabel?.split(",")[0])),
    day: (name: string) => page.getByRole("tab", { name, exact: true }).click(),
  };
}

journey("a program is created from exercises, edited set by set, and trained", async (visit) => {
  const { page, platform, openAs } = visit;
  const program = programOn(page);
  await openAs("noah", "/train");
  await program.open();
  await program.pick("Barbell bench press", "Barbell curl", "Deadlift");
  // The program is created, but its day isn't, and it can't be deleted again: the retry continues with it.
  await platform.control.fault({ method: "POST", path: "/programs/:id/routines", status: 503, times: 1 });
  await platform.control.fault({ method: "DELETE", path: "/programs/:id", status: 503, times: 1 });
  await program.press("Save (3)");
  await page.getByText("Refused by the test").first().waitFor();
  await program.press("Save (3)");
  await page.getByText("Up next · train this today").waitFor();
  await page.getByText("3 exercises, 9 sets").waitFor();

  await program.press("Add day");
  await page.getByLabel("Day name").fill("Legs");
  await program.press("Next: choose exercises");
  await program.pick("Barbell back squat");
  // Two taps that arrive together make one day.
  await program
    .button("Save (1)")
    .last()
    .evaluate((button: HTMLElement) => {
      button.click();
      button.click();
    });
  await page.getByRole("tab", { name: "Legs", exact: true }).waitFor();

  await program.press("Edit");
  await program.press("Barbell curl, Edit sets");
  await program.press("Increase Sets");
  await program.press("Decrease Reps");
  await program.press("2:00");
  await platform.control.fault({ method: "POST", path: "/routine-exercises/*", status: 503, times: 1 });
  await program.press("Save · 4 × 9");
  await page.getByText("Refused by the test").last().waitFor();
  await program.press("Save · 4 × 9");
  await page.getByText("3 exercises, 10 sets").waitFor();
  await program.choose("Barbell bench press", "Superset with next exercise");
  await page.getByText("Superset A").nth(1).waitFor();
  // The rows are disabled until the superset is stored.
  await page
    .getByRole("button", { name: "Hold and drag to reorder", disabled: false })
    .nth(2)
    .press("ArrowUp");
  await until(async () => (await program.order())[1] === "Deadlift", "The row doesn't move");
  await program.press("Done");

  await program.press("Start routine");
  await page.getByLabel("Mark set 1 as done").waitFor();
  for (const [exercise, reps, rest] of [
    ["Barbell bench press", ["10", "10", "10"], 90],
    ["Deadlift", ["10", "10", "10"], 90],
    ["Barbell curl", ["9", "9", "9", "9"], 120],
  ] as const) {
    await program.button(`How to perform ${exercise}`).last().waitFor();
    await page.getByText(`Rest timer: ${rest}s`).waitFor();
    const planned = page.getByLabel(/^Set \d reps$/);
    assert.deepEqual(
      await planned.evaluateAll((all) => all.map((field) => (field as HTMLInputElement).value)),
      reps,
    );
    if (exercise !== "Barbell curl") await program.press("Next exercise");
  }
  const made = (await platform.control.records("programs")) as StoredProgram[];
  assert.equal(made.filter(({ createdById }) => createdById === "user-noah").length, 1);
});

journey("offline, a cached program can be trained and edited, and shows which day is next", async (visit) => {
  const { page, platform, openAs } = visit;
  const program = programOn(page);
  const loaded = workoutFilesLoaded(page);
  await openAs("mia", "/train");
  await program.open();
  await page.getByText("5 exercises, 15 sets").waitFor();
  await programsCopied(page);
  await loaded;
  await page.context().setOffline(true);

  await program.day("Day 3");
  await page.getByText("Up next · train this today").waitFor();
  await program.press("More");
  await page.getByText("Everyone", { exact: true }).click();
  await page.getByText("Program changes need a connection").waitFor();
  await program.press("Edit");
  await program.press(/, Edit sets$/);
  await program.press("Increase Sets");
  await program.press(/^Save · 4 × /);
  await page.getByText("6 exercises, 19 sets").waitFor();

  await program.press("Start routine");
  await page.getByLabel("Mark set 1 as done").click();
  await finishWorkout(page);
  await program.press("Save and end workout");
  await program.press("Done");
  await program.open();
  await program.day("Day 1");
  await page.getByText("Up next · train this today").waitFor();

  await page.context().setOffline(false);
  const setsOf = async () => {
    const days = (await platform.control.records("routines")) as StoredRoutine[];
    return days.find(({ id }) => id === "program-mia-day-3")?.exercises.at(-1)?.setRows.length;
  };
  await until(async () => (await setsOf()) === 4, "The changed sets don't arrive");
});

journey(
  "a program's day created offline can be edited on after the sync has changed its ids",
  async ({ page, platform, openAs }) => {
    const program = programOn(page);
    const moveEarlier = async () => {
      await program.press("Actions for Day 1 copy");
      await page.getByText("Move day earlier", { exact: true }).click();
    };
    const loaded = workoutFilesLoaded(page);
    await openAs("mia", "/train");
    await program.open();
    await page.getByText("5 exercises, 15 sets").waitFor();
    await programsCopied(page);
    await loaded;
    await page.context().setOffline(true);
    await program.press("Actions for Day 1");
    await page.getByText("Duplicate", { exact: true }).click();
    await page.getByRole("tab", { name: "Day 1 copy", selected: true }).waitFor();
    await moveEarlier();
    await program.press("Edit");
    await program.press(/, Edit sets$/);
    await program.press("Increase Sets");

    // From now on the day and its exercises have other ids.
    await page.context().setOffline(false);
    await page.getByText("Offline program changes synced").waitFor();
    await program.press(/^Save · 4 × /);
    await page.getByText("5 exercises, 16 sets").waitFor();
    await moveEarlier();
    const isStored = async () => {
      const all = (await platform.control.records("routines")) as StoredRoutine[];
      const copy = all.find(({ name }) => name === "Day 1 copy");
      const next = all.find(({ id }) => id === "program-mia-day-2");
      const isBefore = Number(copy?.orderInProgram) < Number(next?.orderInProgram);
      return isBefore && copy?.exercises.at(-1)?.setRows.length === 4;
    };
    await until(isStored, "The day isn't where it was moved, or lacks its sets");
  },
);

journey("a program created offline can be edited while it is being uploaded", async (visit) => {
  const { page, platform, openAs } = visit;
  const program = programOn(page);
  const loaded = workoutFilesLoaded(page);
  await openAs("mia", "/train");
  await program.open();
  await programsCopied(page);
  await loaded;
  await program.press("More");
  await page.getByText("New workout", { exact: true }).last().click();
  await program.pick("Dumbbell goblet squat");
  await page.context().setOffline(true);
  await program.pick("Pull up");
  await program.press("Save (2)");
  await page.getByText("2 exercises, 6 sets").waitFor();
  await program.press("Edit");
  await program.press("Add exercise");
  await program.pick("Plank");

  const sets = async () => {
    const made = ((await platform.control.records("programs")) as StoredProgram[]).find(
      ({ title }) => title === "My Program #1",
    );
    const days = (await platform.control.records("routines")) as StoredRoutine[];
    const day = made && days.find(({ programId }) => programId === made.id);
    return day?.exercises.map(({ setRows }) => setRows.length).join();
  };
  const slowness = await platform.control.fault({ method: "POST", path: "/programs", delay: 12_000 });
  await page.context().setOffline(false);
  await program.press("Add 1 exercise");
  await program.press(/^Plank, Edit sets$/);
  await program.press("Increase Sets");
  await program.press(/^Save · 4 × /);
  await page.getByText("3 exercises, 10 sets").waitFor();
  await program.button(/^Save · 4 × /).waitFor({ state: "detached" });
  assert.equal(await sets(), undefined);
  await platform.control.clearFaults(slowness);
  await until(async () => (await sets()) === "3,3,4", "What was edited meanwhile doesn't arrive", {
    seconds: 60,
  });
});

journey("a coached client can train the coach's program, but not edit it", async (visit) => {
  const { page, openAs } = visit;
  const program = programOn(page);
  await openAs("jonas", "/train");
  await program.open();
  await page.getByText(/4 routines · by .*Sara/).waitFor();
  await page.getByText(/exercises, \d+ sets/).waitFor();
  for (const control of ["Edit", "Add day", "More", "Change cover"])
    assert.equal(await program.button(control).count(), 0, control);
  await program.press("Start routine");
  await page.getByLabel("Mark set 1 as done").waitFor();
});

journey("a program shared with everyone shows the state of its review", async ({ page, openAs }) => {
  const program = programOn(page);
  await openAs("mia", "/train");
  await program.open();
  await program.press("More");
  await page.getByText("Everyone", { exact: true }).click();
  await page.getByText("Sent for review").waitFor();
  await page.getByText("Waiting for review. Only you can see it for now.").waitFor();
  await program.press("More");
  await page.getByText("Switch plan", { exact: true }).click();
  await page.getByText("Lunch break", { exact: true }).click();
  await page.getByText("Not approved for the public library. It stays yours to use.").waitFor();
});

journey(
  "exercises can be reordered by touch and by mouse, and the order survives a restart",
  async ({ page, platform, openAs, open }) => {
    const program = programOn(page);
    await openAs("mia", "/train");
    await program.open();
    await program.press("Edit");
    const [first, second, third, ...others] = await program.order();
    const handle = await page.getByLabel("Hold and drag to reorder").first().boundingBox();
    assert.ok(handle);
    const [x, y] = [handle.x + 16, handle.y + 30];
    const isOrder = (names: (string | undefined)[]) => async () =>
      JSON.stringify(await program.order()) === JSON.stringify([...names, ...others]);

    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.waitForTimeout(400);
    await page.mouse.move(x, y + 80, { steps: 5 });
    await page.mouse.move(x, y + 150, { steps: 5 });
    await page.mouse.up();
    await until(isOrder([second, third, first]), "The mouse doesn't move the row");
    // While an order is being saved, no row can be moved.
    const saved = () => platform.control.requests({ method: "PATCH", path: "/routines/:id/exercises/order" });
    await until(async () => (await saved()).some(({ status }) => status === 200), "The order isn't saved");
    await page.waitForTimeout(500);

    const touch = await page.context().newCDPSession(page);
    const finger = (type: "touchStart" | "touchMove" | "touchEnd", at?: number) =>
      touch.send("Input.dispatchTouchEvent", { type, touchPoints: at === undefined ? [] : [{ x, y: at }] });
    await finger("touchStart", y);
    await page.waitForTimeout(400);
    for (const moved of [20, 50, 75]) await finger("touchMove", y + moved);
    await finger("touchEnd");
    await until(isOrder([third, second, first]), "The finger doesn't move the row");

    await open("/train");
    await program.open();
    await program.press("Edit");
    await until(isOrder([third, second, first]), "The order is lost");
  },
);

journey("switching the program applies to every tab, and survives a restart", async ({ page, openAs }) => {
  await openAs("mia", "/day");
  const program = programOn(page);
  await program.press("Switch program");
  await program.press("More");
  await page.getByRole("menuitem", { name: "Switch plan" }).click();
  await page.getByRole("menuitem", { name: "No equipment" }).click();
  await page.getByText("Push-up", { exact: true }).waitFor();
  await program.press("Close");
  await page.getByText(/^Chest · Back · Upper Arms/).waitFor();

  await page.reload();
  await page.getByRole("tab", { name: "Train" }).click();
  await page.getByText(/^Chest.*Back$/i).waitFor();
  await openPlan(page);
  await page.getByText("Push-up", { exact: true }).waitFor();
});
