// Starts the whole app on this machine: installs packages, makes the browser build, runs the development platform.
import { spawn } from "node:child_process";
import { parseArgs } from "node:util";
import { browserBuild, liveBuild } from "./lib/browser-build.mjs";
import { bin, installPackages, main, Plain, ROOT, run, toolEnv } from "./lib/run.mjs";

const { values: options } = parseArgs({
  options: {
    live: { type: "boolean" },
    port: { type: "string", default: process.env.PORT ?? "4400" },
    file: { type: "string" },
  },
});

main(async () => {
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
  // Otherwise it runs without the `tsx` command, which kills it at Ctrl+C, often before it has saved.
  const [command, ...before] = live
    ? [bin("tsx"), "watch", "--clear-screen=false", "--exclude=src/**"]
    : ["node", "--import", "tsx"];
  const platform = spawn(command, [...before, ...args], {
    cwd: ROOT,
    env: toolEnv(),
    stdio: ["ignore", "inherit", "inherit"],
  });
  // Ctrl+C reaches the platform by itself. At a second signal, `tsx watch` would kill it before it has saved.
  process.on("SIGINT", () => undefined);
  process.on("SIGTERM", () => platform.kill());
  const code = await new Promise((done) => platform.on("close", done));
  live?.close();
  if (code)
    throw new Plain(
      "The development platform has stopped. If its port is taken, `npm start -- --port=4500` uses another.",
    );
});
