// `npm run journey -- sign-in` runs the journeys with "sign-in" in their file's name.
import { journeys } from "./lib/journeys.mjs";
import { installPackages, main } from "./lib/run.mjs";

main(async () => {
  await installPackages();
  const { code } = await journeys({ named: process.argv[2], quiet: false }).run();
  process.exitCode = code;
});
