import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { plannedSets } from "@/domain/training/planned-sets";
import type { StoredRoutine } from "../dev-platform/training";
import { journey } from "./app";
import { button } from "./on-page";
import { atMost } from "./timeouts";
import { finishWorkout, programsCopied } from "./training-tab";
import { until } from "./until";

const openOwnWorkouts = (page: Page) => page.getByText("Workout Templates").first().click();
const editOf = (page: Page, place: number) => button(page, "Edit").nth(place);
/** What the fields of the shown day say, from top to bottom. */
const typed = async (page: Page) =>
  (
    await page
      .locator("input:visible")
      .evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value))
  ).join(" ");

journey(
  "a workout of several days can be edited and filled with generated exercises, and is stored as shown",
  async (visit) => {
    const { page, platform, openAs } = visit;
    await openAs("mia", "/more");
    await openOwnWorkouts(page);
    await page.getByText("Week on the road").waitFor();
    await editOf(page, 7).click();
    await page.getByRole("tab", { name: /^Push/ }).waitFor();
    // However quickly somebody types, and wherever in the text, every digit stays where it was typed.
    const weight = page.getByLabel("Kg", { exact: true }).first();
    await weight.fill("1.5");
    await weight.press("Home");
    await weight.press("ArrowRight");
    await page.keyboard.type("02");
    await page.getByRole("tab", { name: /^Legs/ }).click();
    await page.getByText("Dumbbell goblet squat").waitFor();

    await button(page, "Generate workout with AI").click();
    await button(page, "Upper Legs").click();
    await button(page, "Next").click();
    await button(page, "Generate from library").waitFor();
    // The back key goes back one step, where the chosen muscle still is.
    await page.keyboard.press("Escape");
    await button(page, "Next").click();
    // A refusal shows a message, and leaves the wishes as they are.
    await platform.control.fault({ method: "POST", path: "/ai/generate-workout", status: 500, times: 1 });
    await button(page, "Generate from library").click();
    await page.getByText("Refused by the test").waitFor();
    await page.getByText("Refused by the test").waitFor({ state: "detached" });
    await button(page, "Generate from library").click();
    await page.getByText("7 exercises").waitFor();
    await button(page, "Remove exercise").last().click();
    await button(page, "Add to Workout").click();
    await button(page, "Delete & replace").click();
    await page.getByRole("tab", { name: "Legs (6)" }).waitFor();

    // The details arrive, the exercises don't: the next try sends both.
    await platform.control.fault({ method: "PUT", path: "/routines/:id/exercises", status: 503, times: 1 });
    await button(page, "Save").click();
    await page.getByText("Refused by the test").last().waitFor();
    await button(page, "Save").click();
    await page.getByText("Workout saved").waitFor();

    await editOf(page, 7).click();
    await page.getByRole("tab", { name: /^Push/ }).waitFor();
    assert.equal(await typed(page), "102.5 10 14 10 14 8 8 12 8 10");
    await page.getByRole("tab", { name: "Pull (2)" }).click();
    await page.getByText("Dumbbell hammer curl").waitFor();
    assert.equal(await typed(page), "12 10 12 10 12 10 7 12 7 12");
    await page.getByRole("tab", { name: "Legs (6)" }).click();
    await page.getByText("Dumbbell hammer curl").waitFor({ state: "detached" });
    // Three sets for each, as the generated list had promised.
    assert.equal((await typed(page)).split(" ").length, 6 * 3 * 2);
  },
);

journey("saving a program's day without a change leaves it as it was", async (visit) => {
  const { page, platform, openAs } = visit;
  const stored = async () => {
    const routines = (await platform.control.records("routines")) as StoredRoutine[];
    const { exercises, updatedAt, version, ...details } = routines.find(
      ({ id }) => id === "program-mia-day-2",
    ) as StoredRoutine;
    const rows = exercises.map((row) => {
      const { exerciseId, order, restSeconds, supersetGroupId, dayOfWeek } = row;
      return {
        exerciseId,
        order,
        restSeconds,
        supersetGroupId,
        dayOfWeek: dayOfWeek ?? 0,
        sets: plannedSets(row),
      };
    });
    return { details, rows };
  };
  await openAs("mia", "/more");
  const before = await stored();
  assert.ok(before.rows.length > 2);
  await openOwnWorkouts(page);
  await editOf(page, 1).click();
  await button(page, "Save").click();
  await page.getByText("Workout saved").waitFor();
  assert.deepEqual(await stored(), before);
});

journey("a workout edited offline reaches the server once the connection is back", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("mia", "/more");
  await openOwnWorkouts(page);
  await page.getByText("Week on the road").waitFor();
  await programsCopied(page);
  await page.context().setOffline(true);
  await editOf(page, 7).click();
  await page.getByLabel("Kg", { exact: true }).first().fill("33");
  await button(page, "Save").click();
  await page.getByText("Workout saved").waitFor();

  await page.context().setOffline(false);
  const stored = async () => {
    const routines = (await platform.control.records("routines")) as StoredRoutine[];
    const rows = routines.find(({ id }) => id === "week-user-mia")?.exercises ?? [];
    return plannedSets(rows[0] ?? {})[0]?.weightKg;
  };
  await until(async () => (await stored()) === 33, "The change doesn't arrive");
});

journey(
  "in device-only mode, an added exercise shows in the workout, its log and the muscle recovery",
  async ({ page, openAs, open }) => {
    // Each record goes to the device's database, which may take seconds on a busy machine.
    page.setDefaultTimeout(atMost(40));
    await openAs("mia", "/more?view=settings");
    await button(page, /^Data storage/).click();
    await page.getByRole("radio", { name: /This device only/ }).click();
    await button(page, "Download and switch").click();
    await page.getByText("Your data is on this device now.").first().waitFor();

    await open("/more");
    await openOwnWorkouts(page);
    await editOf(page, 7).click();
    await button(page, "Add exercise").click();
    await button(page, "Search exercises").click();
    await page.getByPlaceholder("Search exercises").fill("lying neck flexion");
    await page.getByRole("checkbox", { name: /^Weighted lying neck flexion/ }).click();
    // The back key closes the search and keeps what was chosen.
    await page.keyboard.press("Escape");
    await page.getByPlaceholder("Search exercises").waitFor({ state: "detached" });
    await button(page, "Add 1 exercise").click();
    await button(page, "Save").click();
    await page.getByText("Workout saved").waitFor();

    await open("/more");
    await openOwnWorkouts(page);
    await page.getByText("Week on the road").click();
    const next = button(page, "Next exercise");
    await next.waitFor();
    while (await next.isVisible()) await next.click();
    await page.getByText("Weighted lying neck flexion").last().waitFor();
    await page.getByLabel("Mark set 1 as done").click();
    await finishWorkout(page);
    await button(page, "Save and end workout").click();
    await page.getByText("Weighted lying neck flexion").last().waitFor();
    await button(page, "Done").click();
    await open("/train");
    await page
      .getByLabel(/Neck: Recovering/)
      .first()
      .waitFor();
  },
);
