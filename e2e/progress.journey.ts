import assert from "node:assert/strict";
import type { Measurement } from "@/domain/day/records";
import { journey, type Visit } from "./app";
import { tryAgain } from "./on-page";
import { until } from "./until";

const measurementsOf = async ({ page, platform }: Visit): Promise<Measurement[]> =>
  (await (await page.request.get(`${platform.origin}/api/measurements`)).json()).data;

const ofDay = async (visit: Visit, date: unknown) =>
  (await measurementsOf(visit)).filter((one) => one.date === date);

const openValues = async ({ page }: Visit) => {
  await page.getByRole("button", { name: "View values" }).click();
  await page.getByText("Date", { exact: true }).waitFor();
};

/** The button of a row in the table of weights, which stands below the history. */
const inTable = ({ page }: Visit, name: string, row: number) =>
  page.getByRole("button", { name }).nth(row + 5);

journey(
  "editing one of two check-ins of a day corrects both, and keeps their day and photos",
  async (visit) => {
    const { page, platform, openAs } = visit;
    await openAs("mia", "/more?section=weight");
    const day = (await measurementsOf(visit)).find(({ photos }) => photos?.length);
    assert(day?.date);
    const { photos: itsPhotos, ...values } = day;
    const again = {
      ...values,
      id: "again",
      weight: 99,
      waist: 71,
      notes: "Evening",
      createdAt: new Date().toISOString(),
    };
    await platform.control.putRecord({ table: "measurements", row: again });
    await page.reload();
    await openValues(visit);
    await page.getByText("99.0 kg").waitFor();
    const rows = await page.getByText(/^\d+\.\d kg$/).allTextContents();
    await inTable(visit, "Edit measurement", rows.indexOf("99.0 kg")).click();

    const weight = page.getByLabel("Weight", { exact: true });
    await weight.fill("6o,5");
    // The back key asks first.
    await page.keyboard.press("Escape");
    await page.getByRole("button", { name: "Keep editing" }).click();
    await page.getByRole("button", { name: "Save", exact: true }).click();
    assert.equal((await ofDay(visit, day.date)).length, 2);
    await weight.fill("٦١,٥");
    await page.getByRole("button", { name: "Save", exact: true }).click();
    await page.getByText("Measurement updated").waitFor();
    await page.getByText("61.5 kg").waitFor();

    // The day's other check-ins follow the correction.
    const weightsOf = async () => (await ofDay(visit, day.date)).flatMap((one) => one.weight ?? []);
    await until(async () => (await weightsOf()).length === 1, "The day keeps two weights");
    const kept = await ofDay(visit, day.date);
    const weights = kept.flatMap((one) => one.weight ?? []);
    const photos = kept.flatMap((one) => one.photos ?? []);
    assert.deepEqual([weights.map(Number), photos.length], [[61.5], itsPhotos?.length]);
    const merged = kept.find((one) => one.weight);
    assert.deepEqual([merged?.notes, Number(merged?.bodyFat)], ["Evening", Number(day.bodyFat)]);
  },
  { browser: { timezoneId: "America/Los_Angeles" } },
);

journey("a check-in can't be moved to a day that has another one", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/more?section=weight");
  await openValues(visit);
  const weights = async () => (await measurementsOf(visit)).flatMap((one) => (one.weight ? [one] : []));
  const before = await weights();
  const [newest, taken] = before;
  assert(newest?.date && taken?.date);
  await inTable(visit, "Edit measurement", 0).click();
  const choose = async (day: string) => {
    await page.getByRole("button", { name: "Date", exact: true }).click();
    await page.locator("input[type=date]").evaluate((input: HTMLInputElement, value) => {
      input.value = value;
      input.dispatchEvent(new Event("change"));
    }, day);
  };
  const refusal = page.getByText("There is already an entry for this day.");
  const save = page.getByRole("button", { name: "Save", exact: true });
  await choose(taken.date.slice(0, 10));
  await refusal.waitFor();
  await save.click();
  await choose(newest.date.slice(0, 10));
  await refusal.waitFor({ state: "detached" });
  assert.deepEqual(await weights(), before);

  const free = "2020-02-29";
  await choose(free);
  await save.click();
  await page.getByText("Measurement updated").waitFor();
  await save.waitFor({ state: "detached" });
  assert.equal(await refusal.count(), 0);
  const after = await weights();
  assert.deepEqual([after.length, after.at(-1)?.date], [before.length, free]);
});

journey("measurements changed offline show at once, and arrive as shown", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/more?section=weight");
  await openValues(visit);
  const before = await measurementsOf(visit);
  await page.waitForLoadState("networkidle");
  await page.context().setOffline(true);

  await page.getByRole("button", { name: "Waist", exact: true }).click();
  const field = page.getByRole("textbox", { name: "Waist" });
  await field.fill("0");
  assert(await page.getByRole("button", { name: "Save", exact: true }).isDisabled());
  await field.fill("69,5");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await page.getByText("69.5 cm", { exact: true }).waitFor();
  await field.waitFor({ state: "detached" });

  await inTable(visit, "Edit measurement", 1).click();
  await page.getByLabel("Weight", { exact: true }).fill("70.7");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await page.getByText("70.7 kg").waitFor();
  await page.getByRole("textbox", { name: "Neck" }).waitFor({ state: "detached" });

  const third = await page
    .getByText(/^\d+\.\d kg$/)
    .nth(2)
    .textContent();
  await inTable(visit, "Delete measurement", 2).click();
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await page.getByText("Measurement deleted").waitFor();
  assert.notEqual(
    await page
      .getByText(/^\d+\.\d kg$/)
      .nth(2)
      .textContent(),
    third,
  );
  assert.equal((await measurementsOf(visit).catch(() => before)).length, before.length);

  const shown = await page.getByText(/^\d+\.\d kg$/).allTextContents();
  await page.context().setOffline(false);
  await until(
    async () => (await measurementsOf(visit)).some(({ waist }) => Number(waist) === 69.5),
    "The waist never arrived",
  );
  await page.reload();
  await openValues(visit);
  await page.getByText("70.7 kg").waitFor();
  assert.deepEqual((await page.getByText(/^\d+\.\d kg$/).allTextContents()).slice(0, 8), shown.slice(0, 8));
});

journey("measurements that can't be loaded show an error, and a retry loads them", async (visit) => {
  const { page, platform, openAs } = visit;
  await platform.control.fault({ method: "GET", path: "/clients/*/progress", status: 503 });
  await openAs("mia", "/more?section=weight");
  await page.getByText("Couldn't load the progress data.").waitFor();
  assert.equal(await page.getByText("Log your weight to see the trend").count(), 0);
  await platform.control.clearFaults();
  await tryAgain(page);
  await page.getByText("Weight trend").waitFor();

  // The chosen range is restored.
  await page.getByRole("tab", { name: "1y" }).click();
  await page.reload();
  await page.getByRole("tab", { name: "1y", selected: true }).waitFor();
});

journey("a client can compare, view and delete photos, a coach can't delete them", async (visit) => {
  const { page, platform, open, openAs } = visit;
  await openAs("mia", "/more?section=photos");
  const slider = page.getByRole("slider", { name: "Before and after photo compare" });
  await slider.press("ArrowRight");
  assert.equal(await slider.getAttribute("aria-valuetext"), "55% before shown");
  const box = await slider.boundingBox();
  assert(box);
  const middle = box.y + box.height / 2;
  await page.mouse.click(box.x + box.width * 0.25, middle);
  await page.locator('[role=slider][aria-valuetext="25% before shown"]').waitFor();
  // The browser must not drag the photo instead.
  await page.mouse.down();
  await page.mouse.move(box.x + box.width * 0.6, middle, { steps: 10 });
  await page.mouse.up();
  await page.locator('[role=slider][aria-valuetext="60% before shown"]').waitFor();

  const photos = async () => (await measurementsOf(visit)).flatMap((one) => one.photos ?? []).length;
  const before = await photos();
  const tiles = page.getByRole("button", { name: /^[A-Z][a-z]{2} \d\d$/ });
  const tile = tiles.first();
  const shown = () => tiles.evaluateAll((all) => all.map((one) => one.ariaLabel));
  const [, ...others] = await shown();
  await tile.click();
  await page.getByText("Pinch, scroll, or double-tap to zoom").waitFor();
  await page.getByRole("button", { name: "Delete photo" }).click();
  // The page doesn't wait until all data about the body have been refetched.
  await platform.control.fault({ method: "GET", path: "/clients/:id/progress", delay: 60_000 });
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await page.getByText("Photo deleted").waitFor();
  await page.getByText("Pinch, scroll, or double-tap to zoom").waitFor({ state: "detached" });
  assert.deepEqual((await shown()).slice(0, others.length), others);
  assert.equal(await photos(), before - 1);
  await platform.control.clearFaults();

  await openAs("sara", "/coach");
  await page.getByText("Hello Sara").waitFor();
  await open("/coach/clients?client=user-jonas&tab=progress");
  await page.getByText("Weight trend").waitFor();
  assert.equal(await page.getByRole("button", { name: /Add check-in|BMI & body details|^Waist/ }).count(), 0);
  await page.getByRole("tab", { name: "Photos" }).click();
  await tile.click();
  await page.getByText("Pinch, scroll, or double-tap to zoom").waitFor();
  assert.equal(await page.getByRole("button", { name: "Delete photo" }).count(), 0);
  await page.getByRole("button", { name: "Close" }).click();
  await page.getByRole("tab", { name: "Muscles" }).click();
  await page.getByText("Muscle recovery").waitFor();
});

journey("a photo that is deleted during or after its upload stays deleted", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("mia", "/more?section=photos");
  const tiles = page.getByRole("button", { name: /^[A-Z][a-z]{2} \d\d$/ });
  await tiles.first().waitFor();
  const photos = async () => (await measurementsOf(visit)).flatMap((one) => one.photos ?? []).length;
  const pictures = () => tiles.evaluateAll((all) => all.map((one) => one.querySelector("img")?.src));
  const [before, shown] = [await photos(), await pictures()];
  for (const moment of ["under way", "arrived", "arrived, and the connection has gone"]) {
    await page.getByRole("button", { name: "Add photo" }).click();
    const chosen = page.waitForEvent("filechooser");
    await page.getByText("Upload", { exact: true }).click();
    await (await chosen).setFiles("assets/images/exercise-filter/dumbel.png");
    await platform.control.fault({ method: "POST", path: "/photos", hold: true });
    await page.getByRole("button", { name: "Save", disabled: false }).click();
    await page.getByText("Add Progress Photo").waitFor({ state: "detached" });
    const answer = page.waitForResponse(/\/photos$/);
    // Its tile comes a moment after the sheet has closed.
    await page.locator('[aria-valuetext$="On this device"]').click();
    await page.getByText(/ · On this device$/).waitFor();
    if (moment !== "under way") {
      await platform.control.clearFaults();
      await (await answer).finished();
    }
    await page.context().setOffline(moment.endsWith("gone"));
    await page.getByRole("button", { name: "Delete photo" }).click();
    await page.getByRole("button", { name: "Delete", exact: true }).click();
    await page.getByText("Pinch, scroll, or double-tap to zoom").waitFor({ state: "detached" });
    assert.deepEqual(await pictures(), shown, moment);
    for (const tab of ["Day", "Fitness", "Photos"])
      await page.getByRole("tab", { name: tab, exact: true }).click();
    await tiles.first().waitFor();
    assert.deepEqual(await pictures(), shown, moment);
    await page.context().setOffline(false);
    await platform.control.clearFaults();
    await answer;
    await until(async () => (await photos()) === before, `The photo is still there: ${moment}`);
  }
});
