// `npm run walk -- arabic` runs the walks with "arabic" in their file's name, on the simulated phone.
import { installPackages, main } from "./lib/run.mjs";
import { walks } from "./lib/walks.mjs";

main(async () => {
  await installPackages({ forTests: true });
  const { code } = await walks({ named: process.argv[2], quiet: false }).run();
  process.exitCode = code;
});
