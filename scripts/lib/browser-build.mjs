// The browser build, made only when something that goes into it has changed.
import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { join, relative } from "node:path";
import { bin, Plain, ROOT, requireSpace, run, toolEnv } from "./run.mjs";

const SOURCES = [
  "src",
  "assets",
  "modules",
  "app.json",
  "metro.config.js",
  "babel.config.js",
  "tsconfig.json",
  "package-lock.json",
];

function* filesBelow(path) {
  const entries = readdirSync(path, { withFileTypes: true }).sort((a, b) => (a.name < b.name ? -1 : 1));
  for (const entry of entries) {
    const full = join(path, entry.name);
    if (entry.isDirectory()) yield* filesBelow(full);
    else if (!/\.test\.tsx?$/.test(entry.name)) yield full;
  }
}

// More parts than a phone has quick processors bring nothing.
const PARTS = 4;

function fingerprint(env) {
  const hash = createHash("sha256").update(JSON.stringify(env));
  for (const name of SOURCES) {
    const path = join(ROOT, name);
    if (!existsSync(path)) continue;
    const files = name.includes(".") ? [path] : filesBelow(path);
    for (const file of files) hash.update(relative(ROOT, file)).update("\0").update(readFileSync(file));
  }
  return hash.digest("hex").slice(0, 16);
}

/** A browser reads several scripts at once, but each in one go: the big one of the app is cut into parts. */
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

/**
 * The folder with the browser build for the development platform; built anew if a source changed.
 * Each state of the sources has a folder of its own, so runs side by side don't disturb each other.
 */
export async function browserBuild({ workbench = true } = {}) {
  const env = { EXPO_PUBLIC_API_ORIGIN: "same-origin", ...(workbench ? { EXPO_PUBLIC_WORKBENCH: "1" } : {}) };
  const builds = join(ROOT, "dist", "browser");
  const folder = join(builds, fingerprint(env));
  if (existsSync(join(folder, "index.html"))) return folder;

  requireSpace(300);
  console.log("Building the browser app …");
  const fresh = `${folder}.${process.pid}`;
  const { code, output } = await run(bin("expo"), ["export", "--platform", "web", "--output-dir", fresh], {
    env: toolEnv(env),
    quiet: true,
  });
  if (code !== 0) throw new Plain(`The browser app could not be built:\n${output.slice(-4000)}`);
  cutScript(fresh);
  mkdirSync(builds, { recursive: true });
  if (existsSync(folder)) rmSync(fresh, { recursive: true, force: true });
  else renameSync(fresh, folder);
  writeFileSync(join(folder, ".made"), new Date().toISOString());
  forgetOldBuilds(builds, folder);
  return folder;
}

/** Keeps the newest few builds: another run may still be serving one of them. */
function forgetOldBuilds(builds, current) {
  const madeAt = (folder) =>
    existsSync(join(folder, ".made")) ? readFileSync(join(folder, ".made"), "utf8") : "9";
  const old = readdirSync(builds)
    .map((name) => join(builds, name))
    .filter((folder) => folder !== current && !folder.includes("."))
    .sort((a, b) => (madeAt(a) < madeAt(b) ? 1 : -1));
  for (const folder of old.slice(4)) rmSync(folder, { recursive: true, force: true });
}
