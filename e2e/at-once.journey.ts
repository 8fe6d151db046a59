import assert from "node:assert/strict";
import type { DailyLog } from "@/domain/day/records";
import { journey, type Visit } from "./app";
import { touch } from "./on-page";
import { until } from "./until";

const litersOf = async ({ page, platform }: Visit): Promise<number> => {
  const reply = await page.request.get(`${platform.origin}/api/daily-logs`);
  const day: DailyLog | null = (await reply.json()).data;
  return Number(day?.lifestyleMetrics?.waterLiters ?? 0);
};
const amount = (liters: number) => `${Math.round(liters * 100) / 100} / 2.5 L`;

journey(
  "drinks logged before the day has loaded show at once, and no card claims to be empty",
  async (visit) => {
    const { page, platform, open, openAs } = visit;
    await openAs("mia", "/workbench/button?bare=1");
    const before = await litersOf(visit);
    for (const path of ["/daily-logs", "/workout-logs"])
      await platform.control.fault({ method: "GET", path, hold: true });
    await open("/day");
    const glass = page.getByRole("button", { name: "Add 250 ml of water" });
    await glass.waitFor();
    for (const empty of ["0 / 2.5 L", "Tap to add"])
      assert.equal(await page.getByText(empty, { exact: true }).count(), 0, empty);
    await page.getByRole("button", { name: "Edit Today" }).waitFor();
    await glass.tap();
    await page.getByText(amount(0.25)).waitFor();
    await glass.tap();
    await page.getByText(amount(0.5)).waitFor();

    await platform.control.clearFaults();
    await page.getByText(amount(before + 0.5)).waitFor();
    await until(async () => (await litersOf(visit)) === before + 0.5, "The glasses never arrived");
  },
);

journey("only a notice's button undoes a drink, and no tap goes through a notice", async (visit) => {
  const { page, openAs } = visit;
  await openAs("mia", "/day");
  const before = await litersOf(visit);
  const glass = page.getByRole("button", { name: "Add 250 ml of water" });
  await page.getByText(amount(before)).waitFor();
  for (const taps of [1, 2]) {
    await glass.tap();
    await page.getByText(amount(before + 0.25 * taps)).waitFor();
  }
  const told = page.getByText("Drink logged");
  await told.waitFor();
  assert.equal(await told.count(), 1);
  // A touch beside its button closes the notice, and undoes nothing.
  await told.tap();
  await told.waitFor({ state: "detached" });
  await page.getByText(amount(before + 0.5)).waitFor();
  await glass.tap();
  await page.getByRole("button", { name: "Undo" }).tap();
  await told.waitFor({ state: "detached" });
  await page.getByText(amount(before + 0.5)).waitFor();
  assert.equal(await page.getByText("Profile & settings", { exact: true }).count(), 0);
});

journey("the offline banner causes no layout shift", async ({ page, openAs }) => {
  await openAs("mia", "/day");
  await page.getByText("Add to Lunch").waitFor();
  const edit = page.getByRole("button", { name: "Edit Today" });
  const place = await edit.boundingBox();
  await page.context().setOffline(true);
  await page.getByText(/^Offline/).waitFor();
  assert.deepEqual(await edit.boundingBox(), place);
});

journey(
  "a first period and the first mindful minutes can be logged from their empty cards",
  async (visit) => {
    const { page, platform, openAs } = visit;
    const { origin } = platform;
    const tell = (method: string, path: string, data: object) =>
      page.request.fetch(`${origin}/api${path}`, { method, headers: { origin }, data });
    await openAs("noah", "/day");
    const ids = ["cycle", "mindfulMinutes"];
    assert.ok(
      (await tell("PUT", "/day-metrics/preferences", { order: ids, visible: ids, sharedWithCoach: [] })).ok(),
    );
    assert.ok((await tell("POST", "/nutrition-profile", { gender: "female" })).ok());
    await page.reload();
    await touch(page.getByRole("button", { name: "Mindfulness: Tap to add" }));
    await page.getByLabel("Minutes").fill("12");
    await touch(page.getByRole("button", { name: "Save" }));
    await page.getByRole("button", { name: /^Mindfulness: 12/ }).waitFor();
    await touch(page.getByRole("button", { name: "Cycle: Tap to add" }));
    await touch(page.getByRole("switch"));
    await touch(page.getByRole("button", { name: "Save" }));
    await page.getByRole("button", { name: /^Cycle: Period/ }).waitFor();
  },
);

journey(
  "the button that saves an activity is in view, also when its step is opened from the list",
  async ({ page, openAs }) => {
    await openAs("mia", "/day");
    await touch(page.getByRole("button", { name: /^Activity/ }).first());
    await touch(page.getByRole("button", { name: "Hike" }).first());
    const save = page.getByRole("button", { name: "Save" });
    await save.waitFor();
    await page.waitForTimeout(700);
    const box = await save.boundingBox();
    const { height } = page.viewportSize() ?? { height: 0 };
    assert.ok(
      box && box.y + box.height <= height - 12,
      `Save ends at ${box && box.y + box.height} of ${height}`,
    );
  },
);

journey("Back leads from the settings to their tab, and then to the previous one", async (visit) => {
  const { page, platform, openAs } = visit;
  await openAs("mia", "/day");
  await page.getByRole("button", { name: /^Profile & settings — / }).tap();
  await touch(page.getByText("Profile & settings", { exact: true }));
  // The address changes before the page is there to handle Back.
  await page.waitForURL("**/more?view=settings");
  await page.getByRole("button", { name: /^Data storage/ }).waitFor();
  await page.goBack();
  await page.waitForURL(`${platform.origin}/more`);
  await page.goBack();
  await page.waitForURL(`${platform.origin}/day`);
});

/** Logs a glass, a weight and an activity; returns how long that took. */
async function logThree(visit: Visit, minutesThen: RegExp): Promise<number> {
  const { page, open } = visit;
  const before = await litersOf(visit);
  const sees = (text: string | RegExp) => page.getByText(text).first().waitFor();
  const start = Date.now();
  await open("/day");
  await page.getByRole("button", { name: "Add 250 ml of water" }).tap();
  await sees(amount(before + 0.25));
  await touch(page.getByRole("button", { name: /^Weight/ }).first());
  const ruler = page.getByRole("slider", { name: "Weight (kg)" });
  await ruler.press("ArrowRight");
  const weight = Number.parseFloat((await ruler.getAttribute("aria-valuetext")) ?? "");
  await touch(page.getByRole("button", { name: "Save" }));
  await page.getByText("Log weight").waitFor({ state: "detached" });
  await sees(`${weight} kg`);
  await touch(page.getByRole("button", { name: /^Activity/ }).first());
  await touch(page.getByRole("button", { name: "Hike" }).first());
  await touch(page.getByRole("button", { name: "Save" }));
  await page.getByText("Log activity").waitFor({ state: "detached" });
  await sees(minutesThen);
  return Date.now() - start;
}

journey(
  "a drink, a weight and an activity are logged nearly as fast when each response takes two seconds",
  async (visit) => {
    const { page, platform, openAs } = visit;
    await openAs("mia", "/day");
    await page.getByText(amount(await litersOf(visit))).waitFor();
    const usual = await logThree(visit, /^30 min/);
    // The cache is persisted a moment later.
    await page.waitForTimeout(1500);
    await platform.control.fault({ path: "/*", delay: 2000 });
    // The speed of the machine doesn't count, only the time that slow responses add.
    const slow = await logThree(visit, /^60 min/);
    assert.ok(slow - usual < 7000, `${slow} ms in place of ${usual}`);
  },
);
