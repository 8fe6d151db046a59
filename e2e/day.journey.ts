import assert from "node:assert/strict";
import type { DailyLog } from "@/domain/records";
import { journey, type Visit } from "./app";

const today = async ({ page, platform }: Visit): Promise<DailyLog["lifestyleMetrics"]> => {
  const reply = await page.request.get(`${platform.origin}/api/daily-logs`);
  return (await reply.json()).data?.lifestyleMetrics;
};
const litersOf = async (visit: Visit) => Number((await today(visit))?.waterLiters ?? 0);
const amount = (liters: number) => `${Math.round(liters * 100) / 100} / 2.5 L`;

async function until(isTrue: () => Promise<boolean>, what: string) {
  for (let tries = 0; tries < 60; tries++) {
    if (await isTrue()) return;
    await new Promise((resolve) => setTimeout(resolve, 200));
  }
  throw new Error(what);
}

journey("three quick glasses on a slow network", async (visit) => {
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

journey("a day that the server can't give is said to be missing, and comes with one tap", async (visit) => {
  const { page, platform, openAs } = visit;
  const fault = await platform.control.fault({ method: "GET", path: "/daily-logs", status: 500 });
  await openAs("mia", "/day");
  await page.getByText("Couldn't load your day.").waitFor();
  assert.equal(await page.getByRole("button", { name: "Add 250 ml of water" }).count(), 0);
  await platform.control.clearFaults(fault);
  await page.getByRole("button", { name: "Try again" }).click();
  await page.getByRole("button", { name: "Add 250 ml of water" }).waitFor();
  await page.getByText("Couldn't load your day.").waitFor({ state: "detached" });
});

journey("the end of a coaching is told once", async ({ page, openAs }) => {
  await openAs("noah", "/day");
  await page.getByRole("button", { name: "Got it" }).click();
  await page.getByText("Coaching with Sara Lindt has ended").waitFor({ state: "detached" });
  await page.reload();
  await page.getByRole("button", { name: "Add 250 ml of water" }).waitFor();
  assert.equal(await page.getByText("Coaching with Sara Lindt has ended").count(), 0);
});
