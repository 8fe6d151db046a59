import assert from "node:assert/strict";
import { shiftedDate, toIsoDate } from "@/domain/dates";
import { journey } from "./app";
import { tryAgain } from "./on-page";
import { isStored } from "./storage";

const SECTIONS = ["Activity", "Heart", "Sleep & mind", "Body", "Nutrition"];
/** The key prefixes of the queries that the week needs to show its figures. */
const NEEDED = [
  '["integrations","health","day","range"',
  '["daily-logs","history"',
  '["nutrition","profile"',
  '["plans","active"',
  '["clients","progress"',
];

journey(
  "the week of health data shows the figure of a chosen day, and is cached for when the server is down",
  async (visit) => {
    const { page, platform, openAs } = visit;
    await openAs("mia", "/more");
    for (const title of SECTIONS) await page.getByRole("heading", { name: title, exact: true }).waitFor();

    const yesterday = shiftedDate(new Date(), -1);
    const day = await page.request.get(
      `${platform.origin}/api/integrations/health/day?date=${toIsoDate(yesterday)}`,
    );
    const steps = (await day.json()).data.steps.toLocaleString("en-US");
    const name = yesterday.toLocaleDateString("en-US", { weekday: "long", day: "numeric", month: "short" });
    const button = page.getByLabel(/^Steps: /).getByRole("button", { name });
    await button.click();
    await page.getByLabel(`Steps: ${steps}`).waitFor();
    await button.click();
    await page.getByLabel("Steps: 4,210").waitFor();

    await isStored(page, ...NEEDED);
    await platform.control.fault({ path: "/*", status: 503 });
    await page.reload();
    await page.getByLabel("Steps: 4,210").waitFor();
  },
);

journey(
  "the figure of a chosen day stays above the chart",
  async ({ page, openAs }) => {
    await openAs("mia", "/more");
    const card = page.getByLabel(/^Steps: /);
    const day = card.getByRole("button").first();
    const topOfChart = async () =>
      Math.round(((await day.boundingBox())?.y ?? 0) - ((await card.boundingBox())?.y ?? 0));
    await day.click();
    const before = await topOfChart();
    // Reanimated tidies up after an animation in five times its duration.
    await page.waitForTimeout(1500);
    assert.equal(await topOfChart(), before);
  },
  { browser: { reducedMotion: "no-preference" } },
);

journey(
  "a week of health data that can't be loaded shows an error, and a retry loads all of it",
  async ({ page, platform, openAs }) => {
    const progress = { method: "GET", path: "/clients/*/progress" };
    await platform.control.fault({ ...progress, status: 503 });
    await openAs("mia", "/more");
    await page.getByText("Couldn't load your health data.").waitFor();
    await platform.control.clearFaults();
    await platform.control.fault({ ...progress, delay: 1000 });
    await tryAgain(page);
    const workouts = page.getByLabel(/^Workout days: /);
    assert.match((await workouts.getAttribute("aria-label")) ?? "", /^Workout days: [1-7] of 7/);
  },
);
