// Measures how long people wait, compared with an empty app of the same toolchain. `npm run bench -- typing` runs one
// line; with `--slow 2` the browser is half as fast, like most phones.
import { parseArgs } from "node:util";
import { browserBuild } from "./lib/browser-build.mjs";
import { bin, installPackages, main, requireChromium, run } from "./lib/run.mjs";

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { slow: { type: "string", default: "1" } },
});

main(async () => {
  await installPackages();
  const env = {
    ...process.env,
    KORVANE_SLOWNESS: values.slow,
    KORVANE_CHROMIUM: await requireChromium(),
    KORVANE_WEB: await browserBuild(),
    // The released app has no workbench, which would be loaded with every start.
    KORVANE_WEB_PLAIN: await browserBuild({ workbench: false }),
  };
  const { code } = await run(bin("tsx"), ["scripts/bench/main.ts", ...positionals], { env });
  process.exitCode = code;
});
