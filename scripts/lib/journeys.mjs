// The journeys: the browser build against the development platform, in chromium.
import { readdirSync } from "node:fs";
import { join } from "node:path";
import { browserBuild } from "./browser-build.mjs";
import { bin, ON_TEST_DAY, Plain, ROOT, requireChromium, run } from "./run.mjs";
import { retried } from "./steps.mjs";

const SECOND_TRY = "is walked once more";

export const journeys = ({ named, slowness, day, quiet = true, jobs = 4, hasSecondTry = false } = {}) => ({
  name: "journeys",
  run: async () => {
    const chromium = await requireChromium();
    const web = await browserBuild();
    const files = readdirSync(join(ROOT, "e2e"))
      .filter((name) => name.endsWith(".journey.ts") && (!named || name.includes(named)))
      .map((name) => join("e2e", name));
    if (files.length === 0) throw new Plain(`No journey has "${named}" in its name.`);
    const result = await run(
      bin("tsx"),
      [...ON_TEST_DAY, "--test", "--test-reporter=spec", `--test-concurrency=${jobs}`, ...files],
      {
        quiet,
        env: {
          ...process.env,
          // The same time zone everywhere, and one with daylight saving time.
          TZ: "Europe/Berlin",
          ...(day ? { KORVANE_DAY: day } : {}),
          KORVANE_WEB: web,
          KORVANE_CHROMIUM: chromium,
          KORVANE_SECOND_TRY: hasSecondTry ? "1" : "",
          KORVANE_SLOWNESS: slowness ?? "1",
        },
      },
    );
    const secondTries = result.output.split("\n").filter((line) => line.includes(SECOND_TRY));
    retried.push(...secondTries);
    if (result.code !== 0 || secondTries.length > 0)
      console.log("Shows what a failed journey did: npx playwright-core show-trace --port=0 out/<name>.zip");
    return result;
  },
});
