// The browser build, as the development platform serves it.
import { spawn } from "node:child_process";
import { readFileSync, rmSync, utimesSync, watch, writeFileSync } from "node:fs";
import { join } from "node:path";
import { exportedApp } from "./exported-app.mjs";
import { addressOf, bin, freePort, ROOT, run, toolEnv } from "./run.mjs";

// More parts than a phone has fast cores gain nothing.
const PARTS = 4;

/** Splits the app's big script, since a browser parses several scripts in parallel, but each one on a single core. */
function cutScript(folder) {
  const page = join(folder, "index.html");
  const html = readFileSync(page, "utf8");
  const [tag, address] = [...html.matchAll(/<script src="([^"]+)" defer><\/script>/g)].at(-1);
  const script = readFileSync(join(folder, address), "utf8");
  const starts = Array.from({ length: PARTS }, (_, part) =>
    part === 0 ? 0 : script.indexOf("\n__d(", (script.length * part) / PARTS) + 1,
  );
  const tags = starts.map((start, part) => {
    const name = address.replace(/\.js$/, `-${part}.js`);
    writeFileSync(join(folder, name), script.slice(start, starts[part + 1]));
    return tag.replace(address, name);
  });
  rmSync(join(folder, address));
  writeFileSync(page, html.replace(tag, tags.join("")));
}

const builtIn = ({ workbench = true } = {}) => ({
  EXPO_PUBLIC_API_ORIGIN: "same-origin",
  ...(workbench ? { EXPO_PUBLIC_WORKBENCH: "1" } : {}),
});

/** The folder with the browser build for the development platform. */
export const browserBuild = (options) => exportedApp("browser", { env: builtIn(options), finish: cutScript });

/** Writes theme.css anew after each change to its tables. */
function watchTheme() {
  watch(join(ROOT, "src/ui/theme"), { persistent: false }, async (_event, file) => {
    if (!file?.endsWith(".ts")) return;
    await run("node", ["scripts/theme.mjs"]);
    // Metro has built the styles for this edit already, from the old theme.css. Any touched module makes it do so again.
    const now = new Date();
    utimesSync(join(ROOT, "src/shell/entry.web.ts"), now, now);
  });
}

/** Instead of a build: Expo's dev server, for fast refresh. */
export async function liveBuild() {
  console.log("Building the browser app …");
  watchTheme();
  const args = ["start", "--localhost", "--port", String(await freePort())];
  const env = toolEnv({ ...builtIn(), CI: "0", EXPO_NO_TYPESCRIPT_SETUP: "1" });
  const expo = spawn(bin("expo"), args, { cwd: ROOT, env, stdio: ["ignore", "pipe", "pipe"] });
  const address = await addressOf(expo, "Expo's server");
  expo.stdout.pipe(process.stdout);
  expo.stderr.pipe(process.stderr);
  // The dev server builds on request, so the first one is made here.
  const page = await (await fetch(address)).text();
  await fetch(address + page.match(/<script src="([^"]+)"/)[1]);
  return { address, close: () => expo.kill() };
}
