// `npm run walk -- arabic` plays the walks with "arabic" in their file's name, on a phone that stands in for a real one.
import { installPackages, main } from "./lib/run.mjs";
import { walks } from "./lib/walks.mjs";

main(async () => {
  await installPackages();
  const { code } = await walks({ named: process.argv[2], quiet: false }).run();
  process.exitCode = code;
});
