// The walks: end-to-end tests of the Android bundle on the simulated phone, against the development platform.
import { readdirSync } from "node:fs";
import { join } from "node:path";
import { androidBundle } from "./native.mjs";
import { bin, ON_TEST_DAY, Plain, ROOT, run } from "./run.mjs";

const FOLDER = "test/phone/walks";

export const walks = ({ named, quiet = true, jobs = 4 } = {}) => ({
  name: "walks on the simulated phone",
  run: async () => {
    const files = readdirSync(join(ROOT, FOLDER))
      .filter((name) => !named || name.includes(named))
      .map((name) => join(FOLDER, name));
    if (files.length === 0) throw new Plain(`No walk has "${named}" in its name.`);
    return run(
      bin("tsx"),
      [...ON_TEST_DAY, "--test", "--test-reporter=spec", `--test-concurrency=${jobs}`, ...files],
      { quiet, env: { ...process.env, KORVANE_ANDROID: await androidBundle() } },
    );
  },
});
