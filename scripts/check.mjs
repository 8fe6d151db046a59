// The fast check: types, lint, unit tests. `npm run check -- src/domain` tests one folder only.
import { generated, layers, lint, named, styles, types, unit, unused } from "./lib/checks.mjs";
import { nativeProject } from "./lib/native.mjs";
import { installPackages, main } from "./lib/run.mjs";
import { conclude, sideBySide } from "./lib/steps.mjs";

main(async () => {
  await installPackages({ forTests: true });
  const tests = unit({ only: process.argv.slice(2) });
  conclude(await sideBySide(types, lint, layers, styles, named, unused, generated, nativeProject, tests));
});
