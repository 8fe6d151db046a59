// The checks that need no build, as steps for `npm run check` and `npm test`.
import { existsSync } from "node:fs";
import { join } from "node:path";
import { bin, ROOT, run } from "./run.mjs";
import { retried } from "./steps.mjs";

export const types = { name: "types", run: () => run(bin("tsc"), [], { quiet: true }) };

export const lint = {
  name: "lint",
  run: () => run(bin("biome"), ["check", "--error-on-warnings", "--max-diagnostics=50"], { quiet: true }),
};

const script = (name, file) => ({ name, run: () => run("node", [`scripts/${file}`], { quiet: true }) });

export const layers = script("direction of imports", "layers.mjs");
export const styles = script("style classes", "styles.mjs");
export const named = script("files named in the docs", "named-files.mjs");
export const unused = script("unused code", "unused-files.mjs");

export const generated = {
  name: "generated files",
  run: () =>
    existsSync(join(ROOT, "scripts/theme.mjs"))
      ? run("node", ["scripts/theme.mjs", "--check"], { quiet: true })
      : Promise.resolve({ code: 0, output: "" }),
};

/**
 * The unit tests, in the machine's time zone or in another. With `hasSecondTry` failed files run once more, as the
 * journeys do before a change lands: on a busy machine one test of thousands may fail.
 */
export const unit = ({ zone, only = [], workers = "50%", hasSecondTry = false } = {}) => ({
  name: zone ? `unit tests in ${zone}` : "unit tests",
  run: async () => {
    const jest = async (...which) => {
      const result = await run(
        bin("jest"),
        ["--silent", "--forceExit", `--maxWorkers=${workers}`, ...which],
        { quiet: true, env: { ...process.env, ...(zone ? { TZ: zone } : {}) } },
      );
      // With `--forceExit`, jest suspects open handles whatever has failed.
      return { ...result, output: result.output.replace(/^.*--detectOpenHandles.*\n/gm, "") };
    };
    const first = await jest(...only);
    // A file that can't be loaded has failed too, though none of its tests has.
    const failed = [
      ...new Set([...first.output.matchAll(/^FAIL .*?(\S+\.test\.\w+)/gm)].map(([, file]) => file)),
    ];
    if (first.code === 0 || !hasSecondTry || failed.length === 0) return first;
    retried.push(...new Set(first.output.match(/● .+/g)));
    return jest("--runTestsByPath", ...failed);
  },
});
