import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { Program, Routine } from "../src/domain/training/records";
import { journey, type Visit } from "./app";
import { waitForFocus } from "./focus";
import { loseResponse } from "./lost-response";
import { button, openMenuOf, tryAgain } from "./on-page";
import { atMost } from "./timeouts";
import { until } from "./until";

const JONAS = "/coach/clients?client=user-jonas&tab=training";
const LUIS = "/coach/clients?client=client-luis&tab=training";

const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });

const routines = async ({ platform }: Visit) =>
  (await platform.control.records("routines")) as (Routine & { id: string })[];
const programsOfSara = async ({ platform }: Visit) =>
  ((await platform.control.records("programs")) as Program[]).filter(
    (one) => one.createdById === "user-sara",
  );
const daysOf = async (visit: Visit, programId: string | undefined) =>
  (await routines(visit)).filter((day) => day.programId === programId);

/** The content of the days, without ids, which differ in every copy. */
const contentOf = (days: readonly Routine[]) =>
  days.map(({ name, exercises }) => [
    name,
    exercises?.map((row) => [
      row.exerciseId,
      row.restSeconds,
      row.setRows?.map((set) => [set.weight, set.reps]),
    ]),
  ]);

journey("a coach adapts a client's copy of a program, and the client trains that copy", async (visit) => {
  const { page, openAs } = visit;
  const before = contentOf(await daysOf(visit, "program-sara-start"));
  await openAs("sara", JONAS);
  await button(page, "Assign training").click();
  await page.getByText("Strong start").click();
  await page.getByLabel("Program Name for Jonas Keller").fill(" Back to the bar ");
  await loseResponse(page, "/programs/*/assign");
  const slowness = await visit.platform.control.fault({ method: "GET", path: "/routines", delay: 1500 });
  await button(page, "Assign program").click();
  await page.getByText("Assign workout program").waitFor({ state: "detached" });
  await page.getByText("Back to the bar").click({ timeout: atMost(1) });
  await visit.platform.control.clearFaults(slowness);
  await button(page, "Edit sets").click();
  await button(page, "Dumbbell goblet squat").click();
  await field(page, "Weight 1").fill("32,5");
  await field(page, "Weight 2").fill("1.2.3");
  await field(page, "Reps 3").click();
  await page.getByRole("combobox", { name: "Rest" }).click();
  await page.getByText("3min", { exact: true }).click();
  await button(page, "Make superset").first().click();
  await button(page, "Make superset").nth(1).click();
  await page.getByText("Superset saved").waitFor();

  const copies = (await programsOfSara(visit)).filter(({ title }) => title === "Back to the bar");
  assert.equal(copies.length, 1);
  const dayOfCopy = async () => (await daysOf(visit, copies[0]?.id))[0]?.exercises ?? [];
  await until(async () => (await dayOfCopy())[0]?.restSeconds === 180, "the rest was not stored");
  const [squat, press] = await dayOfCopy();
  assert.deepEqual(
    squat?.setRows?.map(({ weight, reps }) => [weight, reps]),
    [
      [32.5, 10],
      [10, 10],
      [10, 8],
    ],
  );
  assert.ok(squat?.supersetGroupId);
  assert.equal(squat?.supersetGroupId, press?.supersetGroupId);
  assert.deepEqual(contentOf(await daysOf(visit, "program-sara-start")), before);
});

journey("a workout built for one client leaves nothing in the coach's library", async (visit) => {
  const { page, platform, openAs } = visit;
  const before = (await programsOfSara(visit)).length;
  const routinesBefore = (await routines(visit)).length;
  await openAs("sara", JONAS);
  const fault = await platform.control.fault({ method: "POST", path: "/programs/:id/assign", status: 503 });
  await button(page, "Create training").click();
  await page.getByText("Barbell back squat").click();
  await page.getByRole("button", { name: /^Save/ }).click();
  // The assignment has failed; the retry needs only one tap.
  await page
    .getByText(/^.Jonas Keller. will get .My Program #1.. Until then it stays in your library/)
    .waitFor();
  const notice = page.getByText("Workout saved");
  assert.equal(await notice.count(), 0, "It counts as saved, and the client doesn't have it");
  await platform.control.clearFaults(fault);
  await button(page, "Assign program").click();
  await notice.waitFor();
  await button(page, "Edit sets").waitFor();

  await until(async () => (await programsOfSara(visit)).length === before + 1, "the draft is still there");
  await until(async () => (await routines(visit)).length === routinesBefore + 1, "its day is still there");
  const [copy] = (await programsOfSara(visit)).filter(({ title }) => title === "My Program #1");
  assert.deepEqual(
    (await daysOf(visit, copy?.id)).map(({ assignedToId }) => assignedToId),
    ["user-jonas"],
  );
});

journey("all input in a workout is saved, however quickly the coach leaves it", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("sara", LUIS);
  await page.getByText("Hotel gym").click();
  await page.getByText("Last time: 20kg × 10 · 20kg × 9").waitFor();
  await platform.control.fault({ method: "PUT", path: "/routines/:id", delay: 700 });
  await button(page, "Dumbbell goblet squat").click();
  // Focusing a field with a range doesn't change it.
  await field(page, "Reps 2").click();
  await field(page, "Routine name").fill("Hotel gym, week 2");
  await field(page, "Add a note about this routine").fill("Slowly.");
  await field(page, "Note for this exercise").fill("Heels down");
  await field(page, "Weight 1").fill("26,25");
  // A typed range is no number, so the old one stays.
  await field(page, "Reps 1").fill("8-12");
  await button(page, "Back").last().click();
  await page.getByRole("button", { name: "Hotel gym, week 2" }).waitFor();
  await page.getByText(/^Not everything could be saved/).waitFor();

  const stored = async () => (await routines(visit)).find(({ id }) => id === "workout-road");
  await until(async () => (await stored())?.description === "Slowly.", "the description is lost");
  const workout = await stored();
  assert.equal(workout?.name, "Hotel gym, week 2");
  await until(async () => (await stored())?.exercises?.[2]?.notes === "Heels down", "the note is lost");
  assert.deepEqual(
    (await stored())?.exercises?.[2]?.setRows?.map(({ weight, reps }) => [weight, reps]),
    [
      [26.25, "8–12"],
      [24, "8–12"],
    ],
  );
});

journey("a coach rebuilds a client's workout on a slow network", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("sara", LUIS);
  await page.getByText("Hotel gym").click();
  await button(page, "Dumbbell goblet squat").waitFor();
  await platform.control.fault({ path: "/routine-exercises/*", delay: 600 });
  await platform.control.fault({ path: "/routine-exercises/:id/sets/:setId", delay: 600 });

  await button(page, "Add exercise").click();
  await page.getByText("Barbell back squat").click();
  await page.getByText("Add 1 exercise").click();
  await button(page, "Barbell back squat").click();
  // Two more sets, of which the second is heavier, and the first set is deleted: all before any response.
  await button(page, "Add set").click();
  await button(page, "Add set").click();
  await field(page, "Weight 5").fill("60");
  await button(page, "Delete set 1").click();
  await field(page, "Weight 4").waitFor();
  await page.getByRole("combobox", { name: "RIR 4" }).click();
  await page.getByText("5+", { exact: true }).click();

  await button(page, "More").last().click();
  await page.getByText("Replace exercise").click();
  await page.getByText("Barbell full squat").click();
  await page.getByText("Replace", { exact: true }).click();
  await page.getByText("Exercise replaced").waitFor();
  await button(page, "Barbell full squat").waitFor();
  const stored = async () => (await routines(visit)).find(({ id }) => id === "workout-road")?.exercises ?? [];
  await until(
    async () =>
      JSON.stringify((await stored())[3]?.setRows?.map(({ weight, reps, rir }) => [weight, reps, rir])) ===
      JSON.stringify([
        [null, 10, null],
        [null, 10, null],
        [null, 10, null],
        [60, 10, "5+"],
      ]),
    "the sets are not as they were planned",
  );

  await button(page, "More").nth(1).click();
  await page.getByText("Remove exercise").click();
  await page.getByText("Exercise removed").waitFor();
  assert.equal((await stored()).length, 3);

  await button(page, "More").first().click();
  await loseResponse(page, "/routines/workout-road/clone");
  await page.getByText("Duplicate").click();
  await page.getByText("Hotel gym (copy)").click();
  await button(page, "Barbell full squat").waitFor();
  await button(page, "More").first().click();
  await page.getByText("Delete routine").click();
  await page.getByText("Delete", { exact: true }).click();
  await page.getByText("Routine deleted").waitFor();
  await page.getByText("Hotel gym (copy)").first().waitFor({ state: "detached" });
  await page.getByText("Hotel gym", { exact: true }).waitFor();
});

journey(
  "a workout that couldn't be saved offline can't be left without a warning, and a retry saves it",
  async (visit) => {
    const { page, openAs } = visit;
    await openAs("sara", LUIS);
    await page.getByText("Hotel gym").click();
    await button(page, "Dumbbell goblet squat").click();
    await page.context().setOffline(true);
    await field(page, "Weight 1").fill("30");
    await field(page, "Weight 2").click();
    const offline = page.getByText(/need a connection|You’re offline|You're offline/);
    await offline.first().waitFor();
    assert.equal(await field(page, "Weight 1").inputValue(), "30");
    await field(page, "Routine name").fill("Road gym");
    const ways = {
      "its arrow": () => button(page, "Back").last().click(),
      "the back key": () => page.keyboard.press("Escape"),
      "a tap beside it": () => page.mouse.click(200, 4),
    };
    for (const [way, go] of Object.entries(ways)) {
      await go();
      await button(page, "Keep editing").click();
      await button(page, "Keep editing").waitFor({ state: "detached" });
      assert.equal(await field(page, "Routine name").inputValue(), "Road gym", way);
    }
    await button(page, "Save now").click();
    await page.context().setOffline(false);
    await until(async () => button(page, "Save now").isEnabled(), "the button stays disabled");
    assert.equal(await field(page, "Routine name").inputValue(), "Road gym");
    await page.getByText(/^Offline/).waitFor({ state: "detached" });
    await button(page, "Save now").click();
    await page.getByText("Routine saved").waitFor();
    const stored = (await routines(visit)).find(({ id }) => id === "workout-road");
    assert.equal(stored?.name, "Road gym");
    const weights = stored.exercises?.flatMap((row) => row.setRows?.map(({ weight }) => Number(weight)));
    assert.ok(weights?.includes(30), `${weights} are stored`);
  },
);

journey("exercises picked offline stay selected, and a retry adds them", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", "/coach/plans");
  await page.getByText("Push, pull, legs").click();
  const pickTwo = async () => {
    for (const name of [/^Barbell curl/, /^Barbell bent over row/])
      await page.getByRole("checkbox", { name }).first().click();
  };
  const addTwo = button(page, "Add 2 exercises");
  const addOffline = async () => {
    await page.context().setOffline(true);
    await addTwo.click();
    await page.getByText(/need a connection/).waitFor();
    await page.context().setOffline(false);
    await addTwo.click();
    await addTwo.waitFor({ state: "detached" });
  };
  const countRows = async () => (await daysOf(visit, "program-sara-split"))[0]?.exercises?.length ?? 0;
  const before = await countRows();
  await button(page, "Edit").last().click();
  await button(page, "Add exercise").click();
  await pickTwo();
  await addOffline();
  await until(async () => (await countRows()) === before + 2, "They aren't added");

  await button(page, "Edit sets").click();
  await button(page, "Add exercise").last().click();
  await pickTwo();
  await addOffline();
  await until(async () => (await countRows()) === before + 4, "They aren't added to the open day");
});

journey("a client's own program can't be deleted, and keeps its days", async (visit) => {
  const { page, openAs } = visit;
  await openAs("sara", LUIS);
  await page.getByText("Between two flights", { exact: true }).waitFor();
  await button(page, "Delete").nth(1).click();
  await page.getByText("Delete “Between two flights”? This cannot be undone.").waitFor();
  await button(page, "Delete").last().click();
  await page.getByText(/only they can delete the whole plan/).waitFor();
  await page.getByText("Between two flights", { exact: true }).waitFor();
  assert.equal((await daysOf(visit, "program-luis")).length, 2);
});

journey("a coach's library: assigning, deleting, and a server that is down", async (visit) => {
  const { page, platform, openAs } = visit;
  await platform.control.fault({ path: "/programs", status: 503 });
  await openAs("sara", "/coach/plans");
  await page.getByText("Refused by the test").waitFor();
  await platform.control.clearFaults();
  await tryAgain(page);

  const menuOf = (title: string) => openMenuOf(page.getByText(title));
  await menuOf("Spring block");
  // The menu ignores Escape until it has the focus.
  await waitForFocus(page, "menuitem View");
  assert.equal(await page.getByRole("menuitem", { name: "Assign program" }).count(), 0);
  await page.keyboard.press("Escape");
  await page.getByRole("menu").waitFor({ state: "detached" });
  await menuOf("Push, pull, legs");
  await page.getByRole("menuitem", { name: "Assign program" }).click();
  await page.getByPlaceholder("Search clients...").waitFor();
  // The row behind the sheet has such a button too.
  const assign = button(page, "Assign program").last();
  assert.ok(await assign.isDisabled());
  await page.getByPlaceholder("Search clients...").fill("luis@");
  await page.getByRole("radio", { name: "Luis Ortega" }).click();
  await platform.control.fault({ method: "POST", path: "/programs/:id/assign", status: 503, times: 1 });
  await assign.click();
  await page.getByText("Refused by the test").waitFor();
  await assign.click();
  await page.getByText("Assign workout program").waitFor({ state: "detached" });
  await until(
    async () => (await routines(visit)).filter((day) => day.assignedToId === "client-luis").length === 6,
    "Luis has no copy",
  );
  assert.equal((await daysOf(visit, "program-sara-split")).length, 3);
});
