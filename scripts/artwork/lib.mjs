// What the artwork scripts share.
import { execFileSync } from "node:child_process";
import { mkdirSync, writeFileSync } from "node:fs";
import { dirname } from "node:path";
import { fileURLToPath } from "node:url";

export const fromRoot = (path) => fileURLToPath(new URL(`../../${path}`, import.meta.url));

export const writeAsset = (path, content) => {
  mkdirSync(dirname(fromRoot(path)), { recursive: true });
  writeFileSync(fromRoot(path), content);
};

/** Writes a TypeScript module in the form that the formatter leaves alone. */
export const writeModule = (path, text) => {
  writeAsset(path, text);
  execFileSync(fromRoot("node_modules/.bin/biome"), ["format", "--write", fromRoot(path)], {
    cwd: fromRoot(""),
    stdio: ["ignore", "ignore", "inherit"],
  });
};
