// Finds the imports of source files with a regular expression: exact enough for the checks, and fast.
import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, relative, resolve } from "node:path";
import { ROOT } from "./run.mjs";

const IMPORT = /(?:(?:\{([^{}]*)\} )?\bfrom |^import |\b(?:import|require|tsImport)\(\s*)["']([^"']+)["']/gm;

/** All source files below a folder, by their paths from the root of the project. */
export const sourcesIn = (folder) =>
  readdirSync(join(ROOT, folder), { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && /\.(tsx?|mjs)$/.test(entry.name))
    .map((entry) => relative(ROOT, join(entry.parentPath, entry.name)));

/**
 * A file's imports: for each the module's `name`, and for the project's own also their `path` without extension.
 * `names` are those taken from there, undefined if it takes all.
 */
export function importsOf(file) {
  const pathOf = (name) => {
    if (name.startsWith("@/")) return join("src", name.slice(2));
    if (!name.startsWith(".")) return null;
    return relative(ROOT, resolve(ROOT, dirname(file), name)).replace(/\.tsx?$/, "");
  };
  return [...readFileSync(join(ROOT, file), "utf8").matchAll(IMPORT)].map(([, names, name]) => ({
    name,
    path: pathOf(name),
    names: names?.match(/\w+/g),
  }));
}
