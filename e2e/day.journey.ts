import assert from "node:assert/strict";
import type { DailyLog } from "@/domain/day/records";
import { journey, type Visit } from "./app";
import { MOVABLE_CLOCK } from "./movable-clock";
import { tryAgain } from "./on-page";
import { until } from "./until";

const today = async ({ page, platform }: Visit): Promise<DailyLog["lifestyleMetrics"]> => {
  const reply = await page.request.get(`${platform.origin}/api/daily-logs`);
  return (await reply.json()).data?.lifestyleMetrics;
};
const litersOf = async (visit: Visit) => Number((await today(visit))?.waterLiters ?? 0);
const amount = (liters: number) => `${Math.round(liters * 100) / 100} / 2.5 L`;

journey("three drinks logged quickly on a slow network all count", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("mia", "/day");
  const before = await litersOf(visit);
  await page.getByText(amount(before)).waitFor();
  await platform.control.fault({ path: "/daily-logs", delay: 500 });
  const glass = page.getByRole("button", { name: "Add 250 ml of water" });
  for (let taps = 0; taps < 3; taps++) await glass.click();
  await page.getByText(amount(before + 0.75)).waitFor();
  await until(async () => (await litersOf(visit)) === before + 0.75, "The glasses never arrived");
});

journey("a day that can't be loaded shows an error, and a retry loads it", async (visit) => {
  const { page, platform, openAs } = visit;
  for (const path of ["/daily-logs", "/day-metrics/preferences"]) {
    await platform.control.fault({ method: "GET", path, status: 500 });
  }
  await openAs("mia", "/day");
  await page.getByText("Couldn't load your day.").waitFor();
  assert.equal(await page.getByRole("button", { name: "Add 250 ml of water" }).count(), 0);
  await platform.control.clearFaults();
  await tryAgain(page);
  await page.getByRole("button", { name: "Add 250 ml of water" }).waitFor();
  await page.getByRole("button", { name: "Edit Today" }).waitFor();
  await page.getByText("Couldn't load your day.").waitFor({ state: "detached" });
});

journey("the end of a coaching is announced only once", async ({ page, openAs }) => {
  await openAs("noah", "/day");
  await page.getByRole("button", { name: "Got it" }).click();
  await page.getByText("Coaching with Sara Lindt has ended").waitFor({ state: "detached" });
  await page.reload();
  await page.getByRole("button", { name: "Add 250 ml of water" }).waitFor();
  assert.equal(await page.getByText("Coaching with Sara Lindt has ended").count(), 0);
});

journey("a drink deleted offline is deleted on the server once the connection is back", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/day");
  const before = await litersOf(visit);
  await page.getByText(amount(before)).click();
  await page.getByText("Coffee", { exact: true }).waitFor();
  await page.context().setOffline(true);
  await page.getByRole("button", { name: "Delete" }).last().click();
  await page.getByRole("button", { name: "Delete" }).last().click();
  await page.getByText("Coffee", { exact: true }).waitFor({ state: "detached" });
  await page.getByText(amount(before - 0.2)).waitFor({ state: "attached" });
  await page.context().setOffline(false);
  await until(
    async () => Math.abs((await litersOf(visit)) - (before - 0.2)) < 0.001,
    "The removal never arrived",
  );
});

journey("a drink edited after midnight stays on its day, and the new day starts empty", async (visit) => {
  const { page, openAs } = visit;
  await page.addInitScript(MOVABLE_CLOCK);
  await openAs("mia", "/day");
  const before = await litersOf(visit);
  await page.getByText(amount(before)).click();
  await page.getByText("Coffee", { exact: true }).click();
  await page.evaluate("sleepFor(24 * 60 * 60 * 1000)");
  await page.getByText("330", { exact: true }).click();
  const update = page.getByRole("button", { name: "Update Coffee" });
  await update.click();
  await update.waitFor({ state: "detached" });
  // An open list stays on the day on which it was opened.
  await page.getByText("0.33 L", { exact: true }).waitFor();
  await page.getByRole("button", { name: "Close" }).click();
  await page.getByText(amount(0)).waitFor();
  await until(
    async () => Math.abs((await litersOf(visit)) - (before + 0.13)) < 0.001,
    "The change never reached the day before",
  );
});

journey("chosen metrics survive a restart, and a refused choice stays in the sheet", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("jonas", "/day");
  await page.getByRole("button", { name: "Edit Today" }).click();
  const floors = page.getByRole("switch", { name: "Show Floors" });
  const wasOn = await floors.isChecked();
  await floors.click();
  const refusal = await platform.control.fault({
    method: "PUT",
    path: "/day-metrics/preferences",
    status: 500,
    body: {},
  });
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByText("Couldn't save your choices.").waitFor();
  assert.equal(await floors.isChecked(), !wasOn);
  await platform.control.clearFaults(refusal);
  await page.getByRole("button", { name: "Save" }).click();
  await floors.waitFor({ state: "detached" });
  await page.reload();
  await page.getByRole("button", { name: "Edit Today" }).click();
  assert.equal(await floors.isChecked(), !wasOn);
});
