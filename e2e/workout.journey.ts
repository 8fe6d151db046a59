import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { createVisitor } from "../dev-platform/visitor";
import { journey, type Visit } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { finishWorkout, openPlan, programsCopied, workoutFilesLoaded } from "./training-tab";
import { until } from "./until";

const DAY_MS = 24 * 3_600_000;

/** The controls of a workout under way, as someone who trains names them. */
function workoutOn(page: Page) {
  const press = (name: string | RegExp) => page.getByRole("button", { name, exact: true }).last().click();
  const weight = (set: number): Locator => page.getByLabel(`Set ${set} weight in kg`);
  const check = (set: number): Locator => page.getByLabel(`Mark set ${set} as done`);
  return {
    press,
    weight,
    check,
    /** From the Train tab to the first day of the plan. */
    begin: async (how: "Start" | "Continue") => {
      await openPlan(page);
      await page.getByLabel("Start routine").filter({ hasText: how }).click();
      await check(1).waitFor();
      // The focus stays in the plan until that has closed.
      await page.getByText("3 routines").waitFor({ state: "detached" });
    },
    isDone: async (set: number) => (await check(set).getAttribute("aria-checked")) === "true",
  };
}

interface StoredWorkout {
  clientId: string;
  workoutDate: string;
  duration: number;
  routineId: string | null;
  rating?: number;
  notes?: string;
  createdAt: string;
  exercises: { exerciseId: string; setData: { weight: number; reps: number; completed: boolean }[] }[];
}

/** What the platform holds, the newest first. */
const storedOn = async ({ control }: Visit["platform"]): Promise<StoredWorkout[]> =>
  ((await control.records("workouts")) as unknown as StoredWorkout[]).sort((a, b) =>
    b.createdAt.localeCompare(a.createdAt),
  );

journey("a workout can be resumed after the app was closed, finished and rated", async (visit) => {
  const { page, platform, openAs, open } = visit;
  const workout = workoutOn(page);
  const stored = () => storedOn(platform);
  const before = (await stored()).length;

  await openAs("mia", "/train");
  await workout.begin("Start");
  const planned = Number(await workout.weight(3).inputValue());
  await workout.weight(1).fill("72,5");
  await workout.check(1).click();
  // The rest counts down in the place of the title, and ends at a press.
  await page.getByRole("button", { name: /^Rest 01:\d\d/ }).click();
  await page.getByRole("button", { name: /^Rest 01:\d\d/ }).waitFor({ state: "detached" });
  await workout.press("+ Add set");
  await workout.check(4).click();
  await workout.press("Remove last set");
  await page.getByText("Uncheck the set before removing it.").waitFor();
  await workout.check(4).click();
  await workout.press("Remove last set");
  await workout.check(4).waitFor({ state: "detached" });
  await workout.press("Back");
  await workout.press("Yes, leave");
  await workout.begin("Continue");
  assert.deepEqual([await workout.weight(1).inputValue(), await workout.isDone(1)], ["72.5", true]);

  await workout.check(3).click();
  await page.getByRole("button", { name: /^Rest 01:[0-2][0-8]/ }).waitFor();
  // The phone closes the app, but the workout isn't ended.
  await open("/train");
  await workout.press("Continue");
  await page.getByRole("button", { name: /^Rest / }).waitFor();
  assert.deepEqual(
    [await workout.isDone(1), await workout.isDone(2), await workout.isDone(3)],
    [true, false, true],
  );
  // A weight that can't be read isn't sent, but shown.
  await workout.weight(2).fill("1.2.5");
  await finishWorkout(page);
  await workout.weight(2).fill("75");
  await workout.check(2).click();
  await finishWorkout(page);

  await page.getByText("How was the workout?").waitFor();
  await page.getByRole("radio", { name: "7" }).click();
  await page.getByText("Very hard").waitFor();
  await page.getByLabel("Note (optional)").fill("  Knee felt fine ");
  await workout.press("Save and end workout");
  await page.getByText("Session complete").waitFor();
  await page.getByText("Difficulty rated 7/10").waitFor();
  await page.getByText("3 × 10 @ 75 kg").waitFor();
  await workout.press("Done");

  // On a busy machine the app goes on before the rating has arrived.
  await until(async () => Boolean((await stored())[0]?.rating), "The rating never arrived");
  const logs = await stored();
  assert.equal(logs.length, before + 1);
  const [log] = logs;
  assert.deepEqual([log?.rating, log?.notes], [7, "Knee felt fine"]);
  assert.deepEqual(
    log?.exercises[0]?.setData.map(({ weight, completed }) => [weight, completed]),
    [
      [72.5, true],
      [75, true],
      [planned, true],
    ],
  );
  await until(async () => !(await page.getByText("Session complete").isVisible()), "The summary stays");
});

journey("an unfinished workout can be saved the next morning, and is stored once", async (visit) => {
  const { page, platform, openAs, open } = visit;
  const workout = workoutOn(page);
  const stored = () => storedOn(platform);
  const before = (await stored()).length;
  const question = page.getByText(/^Save your workout of \w+day\?$/);
  await page.addInitScript(MOVABLE_CLOCK);
  // The phone's clock goes on while the app is closed.
  await page.addInitScript('sleepFor(Number(localStorage.getItem("slept")) || 0)');

  await openAs("mia", "/train");
  await workout.begin("Start");
  const begunAt = Date.now();
  for (const set of [1, 2, 3]) await workout.check(set).click();
  const endedAt = Date.now();
  // The workout is left open overnight; then it closes, with everything that covers it.
  await workout.press("Change exercise");
  await page.getByText("Change exercise").waitFor();
  await page.evaluate(`localStorage.setItem("slept", ${DAY_MS}); sleepFor(${DAY_MS})`);
  await question.waitFor();
  assert.equal(await page.getByText("Change exercise").count(), 0);
  await page.getByText(/^3 \/ \d+ done$/).waitFor();
  // The back key only postpones the question, which ignores keys and touches until it can have been seen.
  await page.getByRole("dialog").getByRole("button", { name: "Discard" }).click({ trial: true });
  await page.keyboard.press("Escape");
  await question.waitFor({ state: "detached" });
  await open("/train");
  await question.waitFor();

  // Saved offline, and the app is closed before there is a connection.
  await page.context().setOffline(true);
  await workout.press("Save");
  await page.getByText("Workout saved offline — will sync when you reconnect").waitFor();
  await question.waitFor({ state: "detached" });
  await page.context().setOffline(false);
  await open("/train");
  await until(
    async () => (await stored()).length > before,
    "The workout doesn't arrive",
    // A request that was in flight when the app closed is retried only after a minute.
    { seconds: 75 },
  );
  await page.waitForTimeout(4000);
  assert.equal(await question.count(), 0);
  const logs = await stored();
  assert.equal(logs.length, before + 1);
  const [log] = logs;
  const at = Date.parse(log?.workoutDate ?? "");
  assert.ok(at >= begunAt && at <= endedAt, `It is stored under ${log?.workoutDate}`);
  assert.equal(log?.duration, 1);
  // Today's is still to do, and the program has moved on.
  await page.getByRole("button", { name: "Start workout" }).waitFor();
  await page
    .getByText(/^day 2$/i)
    .first()
    .waitFor();
});

journey(
  "quick taps neither finish a workout nor tick an extra set, and it resumes at the same exercise",
  async (visit) => {
    const { page, openAs } = visit;
    const workout = workoutOn(page);
    const place = () => page.getByText(/^\d \/ \d$/).innerText();
    const middleOf = async (control: Locator) => {
      const { x, y, width, height } = (await control.boundingBox()) ?? assert.fail("It isn't there");
      return [x + width / 2, y + height / 2] as const;
    };
    await openAs("mia", "/train");
    await workout.begin("Start");
    const count = Number((await place()).at(-1));
    const next = await middleOf(page.getByRole("button", { name: "Next exercise", exact: true }));
    await workout.check(1).click();
    for (const pause of [350, 500]) {
      const finish = page.getByRole("button", { name: "Finish workout", exact: true });
      const tap = async () => {
        await page.touchscreen.tap(...next);
        await page.waitForTimeout(pause);
      };
      do await tap();
      while (!(await finish.isVisible()));
      // Two taps too many.
      await tap();
      await tap();
      assert.equal(await place(), `${count} / ${count}`);
      for (let number = count - 1; number > 0; number--) {
        await page.getByRole("button", { name: /^Previous: / }).click();
        await page.getByText(`${number} / ${count}`, { exact: true }).waitFor();
      }
    }

    // The page moves on by itself after the last set.
    const sets = await page.getByLabel(/^Mark set \d as done$/).count();
    for (let set = 2; set < sets; set++) await workout.check(set).click();
    const last = await middleOf(workout.check(sets));
    await page.touchscreen.tap(...last);
    await page.waitForTimeout(600);
    await page.touchscreen.tap(...last);
    // A tap meant for "Next exercise" changes nothing: the page has moved on already.
    await page.touchscreen.tap(...next);
    await page.waitForTimeout(1200);
    assert.equal(await place(), `2 / ${count}`);
    for (let set = 1; set <= sets; set++) assert.equal(await workout.isDone(set), false);

    await workout.press("Next exercise");
    await workout.check(1).click();
    await workout.press("Back");
    await workout.press("Yes, leave");
    await workout.begin("Continue");
    assert.equal(await place(), `3 / ${count}`);
  },
);

journey("a workout done offline arrives once, with its plan, rating and note", async (visit) => {
  const { page, platform, openAs } = visit;
  const workout = workoutOn(page);
  const stored = () => storedOn(platform);
  const before = (await stored()).length;

  const loaded = workoutFilesLoaded(page);
  await openAs("mia", "/day");
  await loaded;
  await programsCopied(page);
  await page.getByRole("tab", { name: "Train", exact: true }).click();
  await page.context().setOffline(true);
  await workout.begin("Start");
  // The last workout's weights are available offline.
  await page
    .getByText(/^\d+kg × \d+$/)
    .first()
    .waitFor();
  await workout.weight(1).fill("100");
  await workout.check(1).click();
  await finishWorkout(page);
  await page.getByText("Workout saved offline — will sync when you reconnect").waitFor();
  await page.getByRole("radio", { name: "9" }).click();
  await page.getByLabel("Note (optional)").fill("In the cellar");
  await workout.press("Save and end workout");
  await page.getByText("Saved offline", { exact: true }).waitFor();
  await page.getByText("PR", { exact: true }).waitFor();
  await workout.press("Done");
  assert.equal((await stored()).length, before);

  await page.context().setOffline(false);
  await until(async () => (await stored())[0]?.rating === 9, "The rating doesn't arrive");
  const [log] = await stored();
  assert.equal((await stored()).length, before + 1);
  assert.equal(log?.notes, "In the cellar");
  assert.ok(log?.routineId);
});

journey("a workout is stored once although the app is closed while it is being saved", async (visit) => {
  const { page, platform, openAs, open } = visit;
  const workout = workoutOn(page);
  const stored = () => storedOn(platform);
  const before = (await stored()).length;
  const requests = (method: string) => platform.control.requests({ method, path: "/workout-logs" });

  await page.addInitScript(MOVABLE_CLOCK);
  await openAs("mia", "/train");
  await workout.begin("Start");
  await workout.check(1).click();
  // The platform stores the workout, but its response is lost.
  await platform.control.fault({ method: "POST", path: "/workout-logs", hold: true });
  await finishWorkout(page);
  await until(async () => (await stored()).length > before, "Nothing is sent");
  await open("/train");
  await platform.control.clearFaults();
  await openPlan(page);
  // The workout has ended, so the plan doesn't offer to continue it.
  await page.getByLabel("Start routine").filter({ hasText: "Start" }).waitFor();
  await open("/day");
  await page.getByText("1 pending sync").waitFor();
  await page.evaluate("sleepFor(61_000)");
  await page.getByText("1 pending sync").waitFor({ state: "detached" });
  assert.equal((await requests("POST")).length, 1);
  assert.equal((await stored()).length, before + 1);
});

journey("a day created and trained offline arrives as a workout of that day", async (visit) => {
  const { page, platform, openAs } = visit;
  const workout = workoutOn(page);
  const loaded = workoutFilesLoaded(page);
  await openAs("mia", "/train");
  await openPlan(page);
  const squat = page.getByRole("checkbox", { name: /^Dumbbell goblet squat/ }).first();
  const plan = async (name: string) => {
    await workout.press("Add day");
    await page.getByLabel("Day name").fill(name);
    await workout.press("Next: choose exercises");
    await squat.waitFor();
  };
  // Once the library has been opened, it is available offline.
  await plan("Looked in");
  await loaded;
  await programsCopied(page);
  await page.context().setOffline(true);
  await squat.click();
  await workout.press("Save (1)");
  await page.getByRole("tab", { name: "Looked in", exact: true }).click();
  await workout.press("Start routine");
  await workout.check(1).click();
  await workout.press("Finish workout");
  await workout.press("Save and end workout");
  await workout.press("Done");
  await page.context().setOffline(false);
  const arrived = async () => {
    const days = (await platform.control.records("routines")) as unknown as { id: string; name: string }[];
    const day = days.find(({ name }) => name === "Looked in");
    const logs = await storedOn(platform);
    return logs.filter(({ routineId }) => day && routineId === day.id).length;
  };
  await until(async () => (await arrived()) === 1, "The workout doesn't arrive with its plan");
});

journey("a coached client trains from the Day tab, which then shows what was done", async (visit) => {
  const { page, openAs } = visit;
  const workout = workoutOn(page);
  await openAs("ida", "/day");
  await page.getByRole("img", { name: /^Shoulders: Rested/ }).waitFor();
  await workout.press("Start");
  await workout.check(1).click();
  await workout.press("Back");
  await workout.press("Yes, leave");
  // "Continue" resumes this workout, whatever is planned for today.
  await page.getByRole("tab", { name: "Train", exact: true }).click();
  await workout.press("View plan");
  await page.getByText("Your coach manages these programs. Tap one to preview and start.").waitFor();
  await page.getByText("Three times a week", { exact: true }).waitFor();
  await workout.press("Close");
  await workout.press("Continue");
  assert.ok(await workout.isDone(1));
  // This coach lets nobody swap exercises.
  assert.equal(await page.getByLabel("Change exercise").count(), 0);
  await finishWorkout(page);
  await workout.press("Save and end workout");
  await page.getByText("Session complete").waitFor();
  assert.equal(await page.getByText("History", { exact: true }).count(), 0);
  await workout.press("Done");
  await page.getByText("Session complete").waitFor({ state: "detached" });
  await page.getByRole("tab", { name: "Day", exact: true }).click();
  await page.getByText("Three times a week", { exact: true }).waitFor();
  await page.getByText("From your coach").waitFor();
  await page.getByRole("img", { name: /: Recovering/ }).waitFor();
  await page.getByRole("tab", { name: "Back" }).click();
  await page.getByRole("img", { name: /Back: / }).waitFor();
  assert.equal(await page.getByRole("button", { name: "Start", exact: true }).count(), 0);
});

journey("a workout in progress can be resumed although the coach has deleted its program", async (visit) => {
  const { page, platform, openAs, open } = visit;
  const workout = workoutOn(page);
  await openAs("jonas", "/train");
  await workout.press("Start workout");
  await workout.check(1).click();
  await workout.press("Back");
  await workout.press("Yes, leave");
  await page.getByRole("button", { name: "Continue", exact: true }).waitFor();
  const sara = createVisitor(platform);
  await sara.signIn("sara");
  assert.equal((await sara.del("/programs/program-jonas")).status, 200);
  await open("/day");
  await page.getByRole("button", { name: "Open training" }).filter({ hasText: "Day 2" }).waitFor();
  await open("/train");
  await workout.press("Continue");
  await workout.check(1).waitFor();
  assert.deepEqual([await workout.isDone(1), await workout.isDone(2)], [true, false]);
  await finishWorkout(page);
  await workout.press("Save and end workout");
  await workout.press("Done");
  assert.equal((await storedOn(platform))[0]?.routineId, "program-jonas-day-2");
});

journey("only a workout with input is in progress, and it resumes from every page", async (visit) => {
  const { page, openAs, open } = visit;
  const workout = workoutOn(page);
  const start = async (day: string) => {
    await openPlan(page);
    await page.getByRole("tab", { name: day }).last().click();
    await page.getByText(day, { exact: true }).last().waitFor();
    await page.getByLabel("Start routine").click();
    await workout.check(1).waitFor();
  };
  await openAs("mia", "/train");
  await start("Day 1");
  // Nothing was typed, so nobody is told to log a set.
  await finishWorkout(page);
  await page.getByRole("button", { name: "Start workout" }).waitFor();
  assert.equal(await page.getByText("Log at least one set before finishing.").count(), 0);
  await start("Day 2");
  await workout.check(1).click();
  await workout.check(2).click();
  await until(() => workout.isDone(2), "The set isn't done");

  // A change is stored after a moment.
  await page.waitForTimeout(1500);
  await open("/day");
  await page.getByRole("button", { name: "Open training" }).filter({ hasText: "Day 2" }).waitFor();
  await page.getByRole("button", { name: "Continue", exact: true }).waitFor();
  await page.getByRole("button", { name: "Log", exact: true }).click();
  await page.getByRole("menuitem", { name: "Activity", exact: true }).click();
  await page.getByRole("button", { name: /Day 2.*Continue/s }).waitFor();
  await open("/train");
  await workout.press("Continue");
  await workout.check(1).waitFor();
  assert.deepEqual([await workout.isDone(1), await workout.isDone(2)], [true, true]);

  // After today's workout, "Continue" is only offered for one that has a ticked set.
  await finishWorkout(page);
  await workout.press("Save and end workout");
  await workout.press("Done");
  for (const [day, taps, offered] of [
    ["Day 3", 2, "New workout"],
    ["Day 1", 1, "Continue"],
  ] as const) {
    await start(day);
    for (let tap = 0; tap < taps; tap++) await workout.check(1).click();
    await workout.press("Back");
    await workout.press("Yes, leave");
    await page.getByRole("button", { name: offered, exact: true }).waitFor();
  }
});
