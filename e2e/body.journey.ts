import assert from "node:assert/strict";
import type { Measurement } from "@/domain/day/records";
import { journey, type Visit } from "./app";
import { atMost, PATIENT } from "./timeouts";
import { until } from "./until";

const openDialog = ({ openAs }: Visit, name: string, dialog: string) =>
  openAs(name, `/workbench/body?bare=1&case=${encodeURIComponent(dialog)}`);

const measurementsOf = async ({ page, platform }: Visit): Promise<Measurement[]> =>
  (await (await page.request.get(`${platform.origin}/api/measurements`)).json()).data;

/** The ruler reads out its value in kilograms or percent. */
const spoken = ({ page }: Visit) => page.getByRole("slider").getAttribute("aria-valuetext");
const stands = (visit: Visit, value: string) =>
  visit.page.locator(`[role=slider][aria-valuetext="${value}"]`).waitFor();

journey("a weight is set by dragging and by keys, and saved once despite a failure", async (visit) => {
  const { page, platform } = visit;
  // Two writes go to the device's database, which may take seconds on a busy machine.
  page.setDefaultTimeout(atMost(40));
  await page.addInitScript(PATIENT);
  await openDialog(visit, "mia", "weight");
  await page.getByText(/^New BMI/).waitFor();
  const before = Number.parseFloat((await spoken(visit)) ?? "");

  // Waits until the dialog has stopped moving.
  await page.getByRole("slider").hover();
  const box = await page.getByRole("slider").boundingBox();
  assert(box);
  const [x, y] = [box.x + box.width / 2, box.y + 30];
  await page.mouse.move(x, y);
  await page.mouse.down();
  // Ten ticks to the left: one kilogram more.
  await page.mouse.move(x - 90, y, { steps: 10 });
  await page.mouse.up();
  await stands(visit, `${(before + 1).toFixed(1)} kg`);
  await page.getByRole("slider").press("ArrowRight");
  await page.getByRole("slider").press("ArrowRight");
  const weight = Number((before + 1.2).toFixed(1));
  await stands(visit, `${weight.toFixed(1)} kg`);

  // The measurement arrives, the profile is refused: the retry doesn't duplicate the measurement.
  await platform.control.fault({ method: "POST", path: "/nutrition-profile", status: 400, times: 1 });
  const stored = (await measurementsOf(visit)).length;
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByText("Couldn't save weight").waitFor();
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByText("Weight logged").waitFor();
  const after = await measurementsOf(visit);
  assert.deepEqual([after.length, Number(after[0]?.weight)], [stored + 1, weight]);
  await page.reload();
  await stands(visit, `${weight.toFixed(1)} kg`);
});

journey("the sheet stays in place while the hours slept are turned down from the side", async (visit) => {
  const { page, openAs } = visit;
  await openAs("ben", "/day");
  await page.getByRole("button", { name: /^Sleep/ }).click();
  const dial = page.getByRole("slider");
  // Waits until the sheet has risen.
  await dial.hover();
  const box = await dial.boundingBox();
  assert(box);
  const turnTo = (hours: number) => {
    const angle = (hours / 14) * 2 * Math.PI;
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
    return page.mouse.move(x + 100 * Math.sin(angle), y - 100 * Math.cos(angle), { steps: 3 });
  };
  await turnTo(11);
  await page.mouse.down();
  for (const hours of [10.5, 10, 9.5, 9, 8.5, 8]) await turnTo(hours);
  await stands(visit, "8h 0m");
  assert.deepEqual(await dial.boundingBox(), box);
  await page.mouse.up();
});

journey("a body fat saved offline arrives once the connection is back", async (visit) => {
  const { page } = visit;
  // The app has to load the client's data first.
  const known = page.waitForResponse(/\/progress/);
  await openDialog(visit, "mia", "body fat");
  await known;
  await page.getByRole("slider").press("ArrowLeft");
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByText("Body fat saved").waitFor();
  await page.getByRole("slider").press("ArrowLeft");
  const bodyFat = Number.parseFloat((await spoken(visit)) ?? "");
  const stored = (await measurementsOf(visit)).length;
  await page.context().setOffline(true);
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByText("Saved offline").waitFor();
  await page.context().setOffline(false);
  await until(async () => (await measurementsOf(visit)).length > stored, "The body fat never arrived");
  const after = await measurementsOf(visit);
  assert.deepEqual([after.length, Number(after[0]?.bodyFat)], [stored + 1, bodyFat]);
});

/**
 * Opens the dialog for a progress photo where the client's tabs show it, and chooses a picture. A second photo of the
 * same day needs another picture, or it is taken for a retry of the first.
 */
async function choosePhoto({ page }: Visit, picture = "dumbel"): Promise<void> {
  await page.getByRole("button", { name: "photo", exact: true }).press("Enter");
  const chosen = page.waitForEvent("filechooser");
  await page.getByText("Upload", { exact: true }).click();
  await (await chosen).setFiles(`assets/images/exercise-filter/${picture}.png`);
  await page.getByRole("button", { name: "Save", disabled: false }).waitFor();
}

const photosOf = async (visit: Visit) =>
  (await measurementsOf(visit)).flatMap(({ photos }) => photos?.map(({ angle }) => angle) ?? []);

journey("a new photo shows beside the last one, and the notice says where it went", async (visit) => {
  const { page, platform, openAs } = visit;
  const save = async (told: string) => {
    await page.getByRole("button", { name: "Save" }).click();
    await page.getByText(told).waitFor();
    await page.getByText("Add Progress Photo").waitFor({ state: "detached" });
  };
  await page.addInitScript(PATIENT);
  await openAs("mia", "/workbench/dialog-host?bare=1");
  const before = await photosOf(visit);
  await choosePhoto(visit);
  await page.getByText("Previous photo").waitFor();
  await page.getByText("New photo").waitFor();
  // The chosen picture is transparent at its edge: there the photo is white, not black.
  const photo = page.locator('img[src^="data:image/jpeg"]').last();
  const edge = await photo.evaluate((img: HTMLImageElement) => {
    const pen = document.createElement("canvas").getContext("2d");
    pen?.drawImage(img, 0, 0);
    return Array.from(pen?.getImageData(0, 0, 1, 1).data ?? []);
  });
  assert.deepEqual(edge, [255, 255, 255, 255]);
  await save("Progress photo saved.");
  assert.deepEqual(await photosOf(visit), ["front", ...before]);

  // The platform has no storage for photos: the photo stays on the phone, and doesn't wait for an upload.
  const noStorage = await platform.control.fault({
    method: "POST",
    path: "/photos",
    status: 503,
    body: { error: "Photo storage is not configured" },
  });
  await choosePhoto(visit, "band");
  await save("Photo saved on this device");
  await platform.control.clearFaults(noStorage);

  await choosePhoto(visit, "cable");
  await page.context().setOffline(true);
  await save("Photo saved on this device — will upload when storage is available");
  await page.context().setOffline(false);
  await until(async () => (await photosOf(visit)).length >= before.length + 2, "The photo never arrived");
  assert.deepEqual(await photosOf(visit), ["front", "front", ...before]);

  // Any other refusal shows the platform's message, and the photo stays in the dialog.
  const error = "The photo shows nobody";
  await platform.control.fault({ method: "POST", path: "/photos", status: 400, body: { error }, times: 1 });
  await choosePhoto(visit, "ez_barbell");
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByText(error).waitFor();
  await save("Progress photo saved.");
});

journey("a client without measurements has to log one before a photo", async (visit) => {
  const { page, openAs } = visit;
  await openAs("noah", "/workbench/dialog-host?bare=1");
  await page.getByRole("button", { name: "photo", exact: true }).click();
  await page.getByText(/^Add a waist, chest, or arm log first/).waitFor();
  await page.getByRole("button", { name: "Log measurement" }).click();
  await page.getByLabel("Waist (cm)").fill("86");
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByText("Measurement saved").waitFor();
  await choosePhoto(visit);
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByText("Progress photo saved.").waitFor();
  // After a second the app says that the photo is saved, even if it is still in flight.
  await until(async () => (await photosOf(visit)).join() === "front", "The photo never arrived");
});

/** How to fill in each dialog of the day. */
const DAY_DIALOGS: Record<string, (visit: Visit) => Promise<void>> = {
  sleep: async (visit) => {
    // The dial begins at the night that is logged already.
    await stands(visit, "6h 48m");
    await visit.page.getByRole("slider", { name: "Hours slept" }).press("ArrowLeft");
  },
  mindful: ({ page }) => page.getByLabel("Minutes").fill("12"),
  cycle: ({ page }) => page.getByRole("switch", { name: "Period today" }).click(),
  measure: ({ page }) => page.getByLabel("Waist (cm)").fill("71.5"),
};

journey("each dialog stays open after a refusal, and closes when saved offline", async (visit) => {
  const { page, platform, openAs } = visit;
  await page.addInitScript(PATIENT);
  // The app has to load the user first.
  const known = page.waitForResponse(/\/users\/me$/);
  await openAs("mia", "/workbench/dialog-host?bare=1");
  await known;
  await page.waitForLoadState("networkidle");
  const save = page.getByRole("button", { name: "Save", exact: true });
  const accepted = async () =>
    (await platform.control.requests({ method: "POST" }))
      .filter(({ path, status }) => /^\/(daily-logs|measurements)$/.test(path) && status && status < 300)
      .map(({ body }) => body as Record<string, unknown>);
  for (const [name, fill] of Object.entries(DAY_DIALOGS)) {
    const before = (await accepted()).length;
    const opener = page.getByRole("button", { name, exact: true });
    await opener.press("Enter");
    await fill(visit);
    const refusal = await platform.control.fault({
      method: "POST",
      path: name === "measure" ? "/measurements" : "/daily-logs",
      status: 400,
    });
    await save.click();
    await page
      .getByText(/^Could(n't| not) save/)
      .first()
      .waitFor();
    await platform.control.clearFaults(refusal);
    await page.context().setOffline(true);
    await save.click();
    await page.getByText("Saved offline").first().waitFor();
    await save.waitFor({ state: "detached" });
    await page.context().setOffline(false);
    // Otherwise the next dialog's refusal could meet it.
    await until(
      async () => (await accepted()).length > before,
      `${name}: what was saved offline never arrived`,
    );
    // The next dialog has to show its own notices.
    await page
      .getByText(/^(Saved offline|Could)/)
      .first()
      .waitFor({ state: "detached" });
  }
  const held = (await accepted()).map(({ sleepHours, mindfulMinutes, cycle, waist }) =>
    JSON.stringify(sleepHours ?? mindfulMinutes ?? cycle ?? waist),
  );
  assert.deepEqual(held, ["6.55", "12", '{"period":true,"flow":"medium"}', '"71.5"']);
});
