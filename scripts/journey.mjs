// `npm run journey -- sign-in` runs the journeys with "sign-in" in their file's name; with `--slow 6` the browser is six
// times slower, as on a busy machine; with `--day 2027-01-03` they are walked on another day than usual.
import { parseArgs } from "node:util";
import { journeys } from "./lib/journeys.mjs";
import { installPackages, main, Plain } from "./lib/run.mjs";

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { slow: { type: "string", default: "1" }, day: { type: "string" } },
});

main(async () => {
  const { slow: slowness, day } = values;
  if (day && Number.isNaN(Date.parse(`${day}T12:00`)))
    throw new Plain(`"${day}" isn't a date like 2027-01-03.`);
  await installPackages();
  const { code } = await journeys({ named: positionals[0], slowness, day, quiet: false }).run();
  process.exitCode = code;
});
