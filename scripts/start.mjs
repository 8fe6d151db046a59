// Starts the whole app on this machine: installs packages, makes the browser build, runs the development platform.
import { spawn } from "node:child_process";
import { existsSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { resolve } from "node:path";
import { parseArgs } from "node:util";
import { browserBuild, liveBuild } from "./lib/browser-build.mjs";
import { bin, ENDING, freePort, installPackages, main, Plain, ROOT, run, toolEnv } from "./lib/run.mjs";

/** Loads and saves the file once as the platform does (`dev-platform/store.ts`), so that a failure shows at once. */
function requireDataFile(file) {
  try {
    const text = existsSync(file) ? readFileSync(file, "utf8") : null;
    if (text !== null && !JSON.parse(text)?.tables) throw new Error("it holds something else");
    writeFileSync(`${file}.new`, text ?? "");
    if (text === null) rmSync(`${file}.new`);
    else renameSync(`${file}.new`, file);
  } catch (error) {
    throw new Plain(`The data can't be kept in ${file}: ${error.message}`);
  }
}

main(async () => {
  const { values: options } = parseArgs({
    options: {
      live: { type: "boolean" },
      port: { type: "string", default: process.env.PORT ?? "4400" },
      file: { type: "string" },
    },
  });
  // Without "--" before them, npm takes the options for its own.
  if (["live", "port", "file"].some((name) => process.env[`npm_config_${name}`]))
    throw new Plain("Options need a -- before them, such as in `npm start -- --live`.");
  await freePort(Number(options.port)).catch(() => {
    throw new Plain(`Port ${options.port} can't be used. \`npm start -- --port=4500\` uses another.`);
  });
  if (options.file !== undefined) requireDataFile(resolve(ROOT, options.file));
  await installPackages();
  // Colours edited since the last start.
  await run("node", ["scripts/theme.mjs"]);
  const live = options.live ? await liveBuild() : null;
  const args = [
    "dev-platform/main.ts",
    "--port",
    options.port,
    ...(live ? ["--expo", live.address] : ["--web", await browserBuild()]),
    "--control",
    "--desk",
    ...(options.file ? ["--file", options.file] : []),
  ];
  // Live, the platform restarts after a change to its own code, but not to that in src/, since it may lose its data.
  // Otherwise it runs without the `tsx` command, which would kill it before it has saved.
  const [command, ...before] = live
    ? [bin("tsx"), "watch", "--clear-screen=false", "--exclude=src/**"]
    : ["node", "--import", "tsx"];
  const platform = spawn(command, [...before, ...args], {
    cwd: ROOT,
    env: toolEnv(),
    // A process group of its own, which Ctrl+C doesn't reach: at a second signal, `tsx watch` would kill the platform
    // before it has saved.
    detached: true,
    stdio: ["ignore", "inherit", "inherit"],
  });
  for (const signal of ENDING) process.on(signal, () => platform.killed || platform.kill());
  const code = await new Promise((done) => platform.on("close", done));
  live?.close();
  if (code && !platform.killed) throw new Plain("The development platform has stopped.");
});
