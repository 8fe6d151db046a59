// Everything that has to hold before a change lands.
import { testDay } from "../test/test-day.js";
import { generated, layers, lint, named, styles, types, unit, unused } from "./lib/checks.mjs";
import { journeys } from "./lib/journeys.mjs";
import { androidExport, nativeProject } from "./lib/native.mjs";
import { installPackages, main, requireSpace } from "./lib/run.mjs";
import { conclude, sideBySide } from "./lib/steps.mjs";
import { walks } from "./lib/walks.mjs";

main(async () => {
  await installPackages({ forTests: true });
  requireSpace(500);
  console.log(`The tests run as if today were ${testDay}.`);
  const quick = await sideBySide(types, lint, layers, styles, named, unused, generated, nativeProject);
  // The rest takes twenty minutes.
  if (quick.includes(false)) return conclude(quick);
  const tests = await sideBySide(unit({ workers: "75%", hasSecondTry: true }));
  const zones = await sideBySide(
    unit({ zone: "Pacific/Auckland", only: ["src/domain"], workers: 3 }),
    unit({ zone: "America/Los_Angeles", only: ["src/domain"], workers: 3 }),
  );
  const walked = await sideBySide(journeys({ hasSecondTry: true }));
  const exported = await sideBySide(androidExport);
  const played = await sideBySide(walks());
  conclude([quick, tests, zones, walked, exported, played]);
});
