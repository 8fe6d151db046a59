import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import { countsFromLifestyle } from "@/domain/day/day-counts";
import { drinkEntryRows } from "@/domain/day/drinks";
import type { DailyLog, DailyLogUpsert } from "@/domain/day/records";
import { journey, type Visit } from "./app";
import { PATIENT } from "./timeouts";
import { until } from "./until";

/** By keyboard, since notices may cover the workbench's buttons. In the app nothing up there opens the dialog. */
const openDialog = (page: Page) => page.getByRole("button", { name: "logCount" }).press("Enter");

/** Logs a drink, as many taps as a person needs. */
async function drink(page: Page, { name = "Water", ml }: { name?: string; ml?: number }, told: string) {
  await openDialog(page);
  if (name !== "Water") {
    await page.getByRole("button", { name: "Drink: Water" }).click();
    await page.getByText(name, { exact: true }).click();
  }
  if (ml) await page.getByRole("button", { name: `${ml} ml`, exact: true }).click();
  await page.getByRole("button", { name: `Add ${name}` }).click();
  await page.getByText(told).last().waitFor();
  await page.getByText("Log a drink").waitFor({ state: "detached" });
}

const today = async ({ page, platform }: Visit): Promise<DailyLog["lifestyleMetrics"]> => {
  const reply = await page.request.get(`${platform.origin}/api/daily-logs`);
  return (await reply.json()).data?.lifestyleMetrics;
};
const drinksOf = (day: DailyLog["lifestyleMetrics"]) =>
  drinkEntryRows(day?.notes).map(({ id, liters }) => `${id} ${liters}`);

/** What the dialog says of the day, with the glass that it offers. */
const percentWith = (liters: number) => `${Math.round(((liters + 0.25) / 2.5) * 100)}%`;

const openDialogs = async (visit: Visit, name: string) => {
  const { page, openAs } = visit;
  await openAs(name, "/workbench/dialog-host?bare=1");
  const day = await today(visit);
  // Waits until the app has loaded the user and the day's drinks.
  await openDialog(page);
  await page.getByText(percentWith(Number(day?.waterLiters ?? 0))).waitFor();
  await page.getByRole("button", { name: "Close" }).click();
  return day;
};

journey("of several drinks logged on a slow network, the last one is undone", async (visit) => {
  const { page, platform } = visit;
  const before = await openDialogs(visit, "mia");
  const [water, drinks] = [Number(before?.waterLiters ?? 0), drinksOf(before)];
  const { coffee } = countsFromLifestyle(before);
  await platform.control.fault({ path: "/daily-logs", delay: 700 });
  await drink(page, {}, "Drink logged");
  await openDialog(page);
  await page.getByRole("button", { name: "Add Water" }).click();
  // The day already includes the drink: the dialog must not add it a second time.
  await page.waitForTimeout(200);
  assert.equal(await page.getByText(/^\d+%$/).textContent(), percentWith(water + 0.25));
  await page.getByText("Log a drink").waitFor({ state: "detached" });
  await drink(page, { name: "Coffee" }, "Drink logged");
  await drink(page, { name: "Tea", ml: 500 }, "Drink logged");
  // Each drink's notice has replaced the previous one: the only one left is for the last drink.
  await page.getByRole("button", { name: "Undo" }).tap();
  await openDialog(page);
  await page.getByText(percentWith(water + 0.7)).waitFor();
  // A drink counts as logged after a second: on this network the last of them is sent much later.
  const sent = () => platform.control.requests({ method: "POST", path: "/daily-logs" });
  await until(
    async () => (await sent()).filter(({ status }) => status === 200).length === 5,
    "Not all was sent",
  );

  const after = await today(visit);
  assert.equal(after?.waterLiters, Math.round((water + 0.7) * 100) / 100);
  assert.equal(countsFromLifestyle(after).coffee, coffee + 1);
  assert.deepEqual(drinksOf(after), ["coffee 0.2", "water 0.25", "water 0.25", ...drinks]);
});

journey("a drink logged offline arrives once, beside one that another phone has logged", async (visit) => {
  const { page, platform } = visit;
  const before = await openDialogs(visit, "mia");
  const water = Number(before?.waterLiters ?? 0);
  await page.context().setOffline(true);
  await drink(page, { ml: 500 }, "Saved offline");

  const fromElsewhere: DailyLogUpsert = {
    waterLiters: water + 0.33,
    drinkLog: { id: "juice", liters: 0.33, loggedAt: new Date().toISOString() },
  };
  await page.request.post(`${platform.origin}/api/daily-logs`, {
    headers: { origin: platform.origin },
    data: fromElsewhere,
  });
  await page.context().setOffline(false);
  await until(async () => drinksOf(await today(visit)).includes("water 0.5"), "The drink never arrived");
  const after = await today(visit);
  assert.equal(after?.waterLiters, Math.round((water + 0.83) * 100) / 100);
  assert.deepEqual(drinksOf(after), ["water 0.5", "juice 0.33", ...drinksOf(before)]);
});

journey("a refused drink stays in its dialog for a retry", async (visit) => {
  const { page, platform } = visit;
  await page.addInitScript(PATIENT);
  const before = await openDialogs(visit, "mia");
  await platform.control.fault({ method: "POST", path: "/daily-logs", status: 400, times: 1 });
  await openDialog(page);
  await page.getByRole("button", { name: "330 ml", exact: true }).click();
  await page.getByRole("button", { name: "Add Water" }).click();
  await page.getByText("Couldn't log your drink. Please try again.").waitFor();
  assert.deepEqual(drinksOf(await today(visit)), drinksOf(before));
  await page.getByText("+330 ml").waitFor();
  await page.getByRole("button", { name: "Add Water" }).click();
  await page.getByText("Drink logged").waitFor();
  assert.deepEqual(drinksOf(await today(visit)), ["water 0.33", ...drinksOf(before)]);
});
