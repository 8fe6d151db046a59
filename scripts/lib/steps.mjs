// Runs steps in parallel, and prints their names at the start, and the result of each.
import { Plain } from "./run.mjs";

const seconds = (since) => `${((Date.now() - since) / 1000).toFixed(1)} s`;

/** A step is { name, run }, where `run` resolves with { code, output } or fails with a plain message. */
async function step({ name, run }) {
  const since = Date.now();
  const { code, output } = await run().catch((error) => ({
    code: 1,
    output: error instanceof Plain ? error.message : String(error?.stack ?? error),
  }));
  console.log(`${code === 0 ? "✓" : "✗"} ${name} (${seconds(since)})`);
  if (code !== 0) console.log(output.trimEnd().split("\n").slice(-200).join("\n"));
  return code === 0;
}

/** What was tried a second time, named at the end. */
export const retried = [];

export function sideBySide(...steps) {
  console.log(`Running ${steps.map(({ name }) => name).join(", ")} …`);
  return Promise.all(steps.map(step));
}

/** Prints what was retried, and how many steps have passed and failed; sets the exit code. */
export function conclude(results) {
  const passed = results.flat(9).filter(Boolean).length;
  const failed = results.flat(9).length - passed;
  if (retried.length > 0) console.log(`\nTried a second time:\n${retried.join("\n")}`);
  console.log(`\n${passed} passed, ${failed} failed`);
  if (failed > 0) process.exitCode = 1;
}
