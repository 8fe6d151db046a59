// `npm run journey -- sign-in` runs the journeys with "sign-in" in their file's name; with `--slow 6` the browser is six
// times slower, as on a busy machine.
import { parseArgs } from "node:util";
import { journeys } from "./lib/journeys.mjs";
import { installPackages, main } from "./lib/run.mjs";

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { slow: { type: "string", default: "1" } },
});

main(async () => {
  await installPackages();
  const { code } = await journeys({ named: positionals[0], slowness: values.slow, quiet: false }).run();
  process.exitCode = code;
});
