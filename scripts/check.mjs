// The fast check: types, lint, unit tests. `npm run check -- src/domain` tests one folder only.
import { generated, layers, lint, styles, types, unit } from "./lib/checks.mjs";
import { installPackages, main } from "./lib/run.mjs";
import { conclude, sideBySide } from "./lib/steps.mjs";

main(async () => {
  await installPackages();
  conclude(await sideBySide(types, lint, layers, styles, generated, unit({ only: process.argv.slice(2) })));
});
