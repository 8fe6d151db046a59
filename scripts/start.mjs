// Starts the whole app on this machine: installs packages, makes the browser build, runs the development platform.
import { spawn } from "node:child_process";
import { browserBuild, liveBuild } from "./lib/browser-build.mjs";
import { bin, installPackages, main, Plain, ROOT, run, toolEnv } from "./lib/run.mjs";

const option = (name) => process.argv.find((argument) => argument.startsWith(`--${name}=`))?.split("=")[1];

main(async () => {
  await installPackages();
  // Colours edited since the last start.
  await run("node", ["scripts/theme.mjs"]);
  const live = process.argv.includes("--live") ? await liveBuild() : null;
  const port = option("port") ?? process.env.PORT ?? "4400";
  const file = option("file");
  const args = [
    "dev-platform/main.ts",
    "--port",
    port,
    ...(live ? ["--expo", live.address] : ["--web", await browserBuild()]),
    "--control",
    "--desk",
    ...(file ? ["--file", file] : []),
  ];
  // Live, the platform restarts after a change to its own code, but not to that in src/, since it may lose its data.
  const watch = live ? ["watch", "--clear-screen=false", "--exclude=src/**"] : [];
  const platform = spawn(bin("tsx"), [...watch, ...args], {
    cwd: ROOT,
    env: toolEnv(),
    stdio: ["ignore", "inherit", "inherit"],
  });
  for (const signal of ["SIGINT", "SIGTERM"])
    process.on(signal, () => {
      live?.close();
      // Ctrl+C reaches tsx by itself. At a second signal, `tsx watch` kills the platform before it has saved.
      setTimeout(() => platform.kill(signal), 1000).unref();
    });
  const code = await new Promise((done) => platform.on("close", done));
  live?.close();
  if (code)
    throw new Plain(
      "The development platform has stopped. If its port is taken, `npm start -- --port=4500` uses another.",
    );
});
