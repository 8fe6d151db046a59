// The files that the app is built from, and copies of them for builds that change something first.
import { cpSync, existsSync, symlinkSync } from "node:fs";
import { join } from "node:path";
import { ROOT, scratchFolder } from "./run.mjs";

export const APP_FILES = [
  "src",
  "assets",
  "modules",
  "plugins",
  "app.json",
  "metro.config.js",
  "babel.config.js",
  "tsconfig.json",
  "package.json",
  "package-lock.json",
];

/**
 * A copy of the app in a folder of its own, gone when the process ends.
 * @param {string} name
 * @param {{ without?: string[] }} [options]
 */
export function copyOfApp(name, { without = [] } = {}) {
  const folder = scratchFolder(name);
  for (const file of APP_FILES)
    if (!without.includes(file) && existsSync(join(ROOT, file)))
      cpSync(join(ROOT, file), join(folder, file), { recursive: true });
  symlinkSync(join(ROOT, "node_modules"), join(folder, "node_modules"));
  return folder;
}
