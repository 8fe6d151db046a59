// Unused files and exports have to be marked. `npm run check` runs this; alone: node scripts/unused-files.mjs
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { importsOf, sourcesIn } from "./lib/imports.mjs";
import { ROOT } from "./lib/run.mjs";

const LINE = "// Ready for use: no screen needs it yet.";

// Entry points: routes, workbench pages, and one file that Metro puts into a package.
const ENTRY_POINTS =
  /^src\/(app\/|shell\/entry\.|platform\/storage\/database-files\.|ui\/.+\.bench\.|.+\/Bench\w+\.)/;
// What only tests or other pages of the workbench import counts as unused.
const TESTS_AND_BENCHES = /\.(test|bench)\.tsx$|\.test\.ts$/;

// An import of "haptics" also means its twin for browsers.
const EXTENSIONS = [".ts", ".tsx", ".web.ts", ".web.tsx"];

const COMMENT = /^ *(?:\/\/|\/?\*).*\n/gm;
/** An export, with the comments right above it. */
const EXPORT =
  /^((?: ?(?:\/\/|\/?\*).*\n)*)export (?:async )?(?:const|function|class|interface|type) (\w+)/gm;

const textOf = (file) => readFileSync(join(ROOT, file), "utf8");

/** How often each word occurs in the code, without comments. */
function wordsIn(text) {
  const counts = new Map();
  for (const word of text.replace(COMMENT, "").match(/\w+/g) ?? [])
    counts.set(word, (counts.get(word) ?? 0) + 1);
  return counts;
}

const files = new Set(sourcesIn("src"));
const callers = ["scripts", "dev-platform"]
  .flatMap(sourcesIn)
  .filter((file) => !TESTS_AND_BENCHES.test(file));
const used = new Set([...callers, ...[...files].filter((file) => ENTRY_POINTS.test(file))]);
/** The names imported from each file; "*" for all of them. */
const taken = new Map([...files].map((file) => [file, new Set()]));
// The loop also visits the files that it adds.
for (const file of used)
  for (const { path, names = ["*"] } of importsOf(file))
    for (const ending of EXTENSIONS)
      if (files.has(path + ending)) {
        used.add(path + ending);
        for (const name of names) taken.get(path + ending).add(name);
      }
const everywhere = wordsIn([...used].map(textOf).join("\n"));

function mistakesIn(file) {
  const text = textOf(file);
  if (!used.has(file)) return mistakeOf({ what: file, isUsed: false, saysUnused: text.startsWith(LINE) });
  // With an export right below it, the mark is about that export, not about the file.
  const whole = { what: file, isUsed: true, saysUnused: text.startsWith(`${LINE}\n\n`) };
  if (ENTRY_POINTS.test(file)) return mistakeOf(whole);
  const words = wordsIn(text);
  const others = taken.get(file);
  // An importer of "*" may re-export it, so a mention of the name in any used file counts.
  const isUsed = (name) =>
    others.has(name) || words.get(name) > 1 || (others.has("*") && everywhere.get(name) > 1);
  const exported = [...text.matchAll(EXPORT)].map(([, comments, name]) => ({
    what: `${name} in ${file}`,
    isUsed: isUsed(name),
    saysUnused: comments.startsWith(`${LINE}\n`),
  }));
  return [whole, ...exported].flatMap(mistakeOf);
}

function mistakeOf({ what, isUsed, saysUnused }) {
  if (isUsed !== saysUnused) return [];
  return saysUnused
    ? `${what} is used: take out "${LINE}" above it.`
    : `Nothing uses ${what}. If it's complete and meant to stay, write "${LINE}" above it, otherwise delete it.`;
}

const mistakes = [...files].filter((file) => !TESTS_AND_BENCHES.test(file)).flatMap(mistakesIn);
for (const mistake of mistakes) console.error(mistake);
if (mistakes.length > 0) process.exitCode = 1;
