import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { EMPTY_EXERCISE_FILTERS, exerciseMatchesFilters } from "@/domain/training/exercise-filters";
import { exerciseName } from "@/domain/training/exercise-name";
import type { Exercise } from "@/domain/training/records";
import { journey } from "./app";
import { scrollDown, scrollTo, tryAgain } from "./on-page";

const PICKER = "/workbench/exercise-picker?bare=1";

const chosen = (page: Page, name: string) => page.locator('[aria-checked="true"]', { hasText: name }).first();
const reported = async (page: Page) => (await page.getByTestId("calls").innerText()).split("\n").at(-1);

journey(
  "exercises are found by a part of their name, by muscle and equipment, and added in the order of the taps",
  async ({ page, openAs }) => {
    await openAs("mia", PICKER);
    await page.getByText("open add").click();
    await page.getByRole("button", { name: "Übungen suchen" }).click();
    await page.getByPlaceholder("Übungen suchen").fill("schrägbank");
    // The rows shown before the search are about to go.
    await page.getByText("Ergebnisse", { exact: true }).waitFor();
    await page.getByRole("checkbox", { name: "Kurzhantel-Schrägbankdrücken" }).click();
    await page.getByRole("button", { name: "Übungen suchen" }).click();

    await page.getByRole("button", { name: "Übungen filtern" }).click();
    await page.getByRole("checkbox", { name: "Kabelzug", exact: true }).click();
    await page.getByRole("checkbox", { name: "Rücken", exact: true }).last().click();
    await page.getByRole("button", { name: /^\d+ anzeigen/ }).click();
    await page.getByRole("button", { name: "Info: Latzug", exact: true }).click();
    await page.getByRole("button", { name: "Übung hinzufügen", exact: true }).click();
    // While the details are closing, `click` scrolls the list below, and the returning focus scrolls it back.
    await page.getByText("Übung hinzufügen", { exact: true }).waitFor({ state: "detached" });
    await chosen(page, "Latzug").waitFor();

    await page
      .getByRole("checkbox", { name: /^Rudern am Kabelzug/ })
      .first()
      .click();
    await page.getByRole("button", { name: "3 Übungen hinzufügen" }).click();
    await page
      .getByTestId("calls")
      .getByText(/onSave/)
      .waitFor();
    assert.equal(
      await reported(page),
      "onSave exercise-dumbbell-incline-bench-press exercise-cable-pulldown exercise-cable-seated-row",
    );
  },
  { language: "de" },
);

journey("one tap selects a replacement, and the next tap changes the selection", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", PICKER);
  await page.getByText("open replace").click();
  // The page is filtered by the muscles of the exercise to replace, which isn't offered itself.
  const [first, second] = [/^Barbell incline bench press/, /^Dumbbell bench press/];
  await page.getByRole("radio", { name: first }).click();
  await page.getByRole("radio", { name: second }).click();
  assert.equal(await page.getByRole("radio", { name: /^Barbell bench press/ }).count(), 0);
  await chosen(page, "Dumbbell bench press").waitFor();
  assert.equal(await page.getByRole("radio", { checked: true }).count(), 1);
  await page.getByRole("button", { name: "Replace", exact: true }).click();
  await page
    .getByTestId("calls")
    .getByText(/onSave/)
    .waitFor();
  assert.equal(await reported(page), "onSave exercise-dumbbell-bench-press");
});

journey("if a page of the library can't be loaded, an error shows, and a retry loads it", async (visit) => {
  const { page, openAs, platform } = visit;
  const isNextPage = { path: "/exercises", method: "GET" };
  await openAs("mia", PICKER);
  await platform.control.fault({ ...isNextPage, status: 500 });
  await page.getByText("open add").click();
  // Below the favourites and what was done lately.
  await page
    .getByRole("checkbox", { name: /^Plank/ })
    .first()
    .click();
  await scrollDown(page);
  await page.getByText("Couldn't load the exercises.").waitFor();
  const asked = async () => (await platform.control.requests(isNextPage)).length;
  const before = await asked();
  await scrollDown(page, -400);
  await scrollDown(page);
  await page.waitForTimeout(1000);
  assert.equal(await asked(), before);
  await platform.control.clearFaults();
  await tryAgain(page);
  await page.getByText("1,241", { exact: true }).waitFor();

  await platform.control.fault({ ...isNextPage, status: 500 });
  const failure = page.getByText("Couldn't load the exercises.");
  while ((await failure.count()) === 0) await scrollDown(page);
  await platform.control.clearFaults();
  await tryAgain(page);
  await page.getByText("Couldn't load the exercises.").waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Add 1 exercise" }).waitFor();
});

journey("a filtered list loads pages until the last match", async ({ page, openAs, platform }) => {
  await openAs("mia", PICKER);
  await page.getByText("open add").click();
  await page.getByRole("button", { name: "Filter exercises" }).click();
  await page.getByRole("tab", { name: "Home" }).click();
  await page.getByRole("checkbox", { name: "Body Weight", exact: true }).click();
  await page.getByRole("button", { name: /^Show \d+ exercises/ }).click();
  const possible = (await platform.control.records("exercises")).filter((exercise) =>
    exerciseMatchesFilters(exercise, {
      ...EMPTY_EXERCISE_FILTERS,
      place: "home",
      equipment: ["body weight"],
    }),
  );
  const last = exerciseName(possible.at(-1) as Exercise, "en");
  const row = page.getByRole("checkbox", { name: new RegExp(`^${last}, `) });
  await scrollTo(page, row);
  await row.click();
});
