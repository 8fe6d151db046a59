import assert from "node:assert/strict";
import type { Page } from "playwright-core";
import type { StoredWorkout } from "../dev-platform/workouts";
import { journey } from "./app";
import { isStored } from "./storage";

const BENCH = "/workbench/exercise-detail?bare=1";
const SQUAT = "exercise-dumbbell-goblet-squat";

/** Two fingers on the middle of the screen, moved apart or together. */
async function pinch(page: Page, from: number, to: number): Promise<void> {
  const touch = await page.context().newCDPSession(page);
  const fingers = (apart: number) => [206 - apart, 206 + apart].map((x, id) => ({ x, y: 450, id }));
  await touch.send("Input.dispatchTouchEvent", { type: "touchStart", touchPoints: fingers(from) });
  for (let step = 1; step <= 8; step++) {
    const apart = from + ((to - from) * step) / 8;
    await touch.send("Input.dispatchTouchEvent", { type: "touchMove", touchPoints: fingers(apart) });
  }
  await touch.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
}

journey("an exercise's animation can be paused, shown full screen, and zoomed by pinching", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", BENCH);
  await page.getByText("See squat").click();
  const moving = page.locator('img[src$="goblet-squat.gif"]');
  await moving.waitFor();
  await page.getByRole("button", { name: "Pause" }).click();
  await moving.waitFor({ state: "detached" });
  await page.locator('img[src$="goblet-squat.png"]').first().waitFor();
  await page.getByRole("button", { name: "Play" }).click();
  await moving.waitFor();

  await page.getByRole("button", { name: "Full screen" }).click();
  await page.getByRole("button", { name: "Close" }).waitFor();
  const width = async () => (await moving.last().boundingBox())?.width ?? 0;
  const before = await width();
  await pinch(page, 40, 100);
  const enlarged = await width();
  assert.ok(enlarged > 1.3 * before, `${before} → ${enlarged}`);
  await pinch(page, 100, 10);
  await page.waitForTimeout(500);
  assert.ok(Math.abs((await width()) - before) < 1);
  await page.getByRole("button", { name: "Close" }).click();
  await page.getByRole("button", { name: "Full screen" }).waitFor();
});

journey("the records come from the logged workouts, and are available offline once loaded", async (visit) => {
  const { page, openAs, platform } = visit;
  const workouts = (await platform.control.records("workouts")) as StoredWorkout[];
  const sets = workouts
    .filter(({ clientId }) => clientId === "user-mia")
    .flatMap(({ exercises }) => exercises ?? [])
    .filter(({ exerciseId }) => exerciseId === SQUAT)
    .map(({ setData }) => setData ?? []);
  const heaviest = Math.max(...sets.flat().map(({ weight }) => Number(weight)));
  const seeRecords = async () => {
    await page.getByText("See squat").click();
    await page.getByRole("tab", { name: "Records" }).click();
    await page.getByText(String(heaviest), { exact: true }).first().waitFor();
    await page.getByText(String(sets.length), { exact: true }).last().waitFor();
    await page.getByRole("button", { name: "Back" }).click();
  };
  await openAs("mia", BENCH);
  await seeRecords();
  await isStored(page, `["library","exercise","${SQUAT}","history"]`);
  await page.reload();
  await page.getByText("See squat").waitFor();
  await page.waitForTimeout(1000);
  await page.context().setOffline(true);
  await seeRecords();
});
