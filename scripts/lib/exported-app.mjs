// The app as Metro exports it, cached until something that goes into it has changed.
import { createHash } from "node:crypto";
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { join, relative } from "node:path";
import { APP_FILES } from "./app-copy.mjs";
import { bin, Plain, ROOT, requireSpace, run, toolEnv } from "./run.mjs";

export function* filesBelow(path) {
  const entries = readdirSync(path, { withFileTypes: true }).sort((a, b) => (a.name < b.name ? -1 : 1));
  for (const entry of entries) {
    const full = join(path, entry.name);
    if (entry.isDirectory()) yield* filesBelow(full);
    else if (!/\.test\.tsx?$/.test(entry.name)) yield full;
  }
}

/** A hash of these files and folders of the project, and of what else goes into a build. */
export function fingerprint(names, others) {
  const hash = createHash("sha256").update(JSON.stringify(others));
  for (const name of names) {
    const path = join(ROOT, name);
    if (!existsSync(path)) continue;
    const files = name.includes(".") ? [path] : filesBelow(path);
    for (const file of files) hash.update(relative(ROOT, file)).update("\0").update(readFileSync(file));
  }
  return hash.digest("hex").slice(0, 16);
}

/**
 * Returns the folder with the app for "browser" or "android". It is exported, and handed to `finish`, only if a source
 * or one of the files in `also` has changed. Each state of the sources has a folder of its own, so that parallel runs
 * don't disturb each other.
 */
export async function exportedApp(kind, { env = {}, options = [], also = [], finish }) {
  const builds = join(ROOT, "dist", kind);
  const folder = join(builds, fingerprint([...APP_FILES, ...also], [env, options, finish.toString()]));
  if (existsSync(join(folder, ".made"))) return folder;

  requireSpace(300);
  console.log(`Building the ${kind} app …`);
  const fresh = `${folder}.${process.pid}`;
  const platform = kind === "browser" ? "web" : kind;
  const { code, output } = await run(
    bin("expo"),
    ["export", "--platform", platform, ...options, "--output-dir", fresh],
    { env: toolEnv(env), quiet: true },
  );
  if (code !== 0) throw new Plain(`The ${kind} app could not be built:\n${output.slice(-4000)}`);
  await finish(fresh);
  writeFileSync(join(fresh, ".made"), new Date().toISOString());
  if (existsSync(folder)) rmSync(fresh, { recursive: true, force: true });
  else renameSync(fresh, folder);
  deleteOldBuilds(builds, folder);
  return folder;
}

/** Deletes all but the newest builds, since parallel runs may still be serving theirs. */
function deleteOldBuilds(builds, current) {
  const madeAt = (folder) =>
    existsSync(join(folder, ".made")) ? readFileSync(join(folder, ".made"), "utf8") : "9";
  const old = readdirSync(builds)
    .filter((name) => !name.includes("."))
    .map((name) => join(builds, name))
    .filter((folder) => folder !== current)
    .sort((a, b) => (madeAt(a) < madeAt(b) ? 1 : -1));
  for (const folder of old.slice(24)) rmSync(folder, { recursive: true, force: true });
}
