// Files that nothing uses have to say so. `npm run check` runs this; alone: node scripts/unused-files.mjs
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { importsOf, sourcesIn } from "./lib/imports.mjs";
import { ROOT } from "./lib/run.mjs";

const FIRST_LINE = "// Nothing uses this yet.";

// What the workbench shows of ui/ is used, and so is what the workbench itself is made of ("BenchShell").
const BEGINNINGS = /^src\/(app\/|shell\/entry\.|ui\/.+\.bench\.|.+\/Bench\w+\.)/;
// What is only tested, or only shown in the workbench, isn't.
const ALONE = /\.(test|bench)\.tsx$|\.test\.ts$/;

// An import of "haptics" means the twin for browsers too.
const ENDINGS = [".ts", ".tsx", ".web.ts", ".web.tsx"];

const files = new Set(sourcesIn("src"));
const callers = ["scripts", "dev-platform"].flatMap(sourcesIn).filter((file) => !ALONE.test(file));
const used = new Set([...callers, ...[...files].filter((file) => BEGINNINGS.test(file))]);
// What is added on the way has its turn too.
for (const file of used)
  for (const { path } of importsOf(file))
    for (const ending of ENDINGS) if (files.has(path + ending)) used.add(path + ending);

const mistakes = [...files]
  .filter((file) => !ALONE.test(file))
  .flatMap((file) => {
    const saysUnused = readFileSync(join(ROOT, file), "utf8").startsWith(`${FIRST_LINE}\n`);
    if (used.has(file) !== saysUnused) return [];
    return saysUnused
      ? `${file} is used: take "${FIRST_LINE}" out of its first line.`
      : `Nothing uses ${file}: delete it, or let its first line be "${FIRST_LINE}"`;
  });
for (const mistake of mistakes) console.error(mistake);
if (mistakes.length > 0) process.exitCode = 1;
