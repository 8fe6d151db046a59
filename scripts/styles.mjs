// Finds style classes that don't exist, or work only in browsers. `npm run check` runs this; alone:
// node scripts/styles.mjs
import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { join } from "node:path";
import { sourcesIn } from "./lib/imports.mjs";
import { ROOT } from "./lib/run.mjs";

process.chdir(ROOT);
const transformer = join(ROOT, "node_modules/uniwind/dist/metro/transformer.cjs");
const require = createRequire(transformer);

/** No styles: the colour schemes, and a colour whose name looks like a class. */
const OTHERS = new Set(["dark", "light", "placeholder-ink"]);

/** The stylesheet as it goes into the app's bundle, caught by a stand-in for the next step of Metro. */
let written = "";
const keep = async (_config, _root, _file, data) => {
  written = data.toString("utf8");
  return { output: [{ data: {} }] };
};
const worker = require.resolve("metro-transform-worker");
require.cache[worker] = { id: worker, filename: worker, loaded: true, exports: { transform: keep } };
const { transform } = require(transformer);

async function stylesheetFor(platform) {
  const entry = "src/ui/global.css";
  const config = { uniwind: { cssEntryFile: entry, isExpoProject: false } };
  await transform(config, ROOT, entry, Buffer.from(""), { platform, type: "module" });
  return written;
}

/** "active\:scale-96" is the CSS escape for "active:scale-96". */
function classesOfBrowser(css) {
  const utilities = css.slice(css.indexOf("@layer utilities"));
  const selectors = utilities.match(/^.*[{,]$/gm) ?? [];
  const names = selectors.flatMap((selector) => selector.match(/(?<=\.)(\\.|[\w-])+/g) ?? []);
  return [...new Set(names.map((name) => name.replace(/\\(.)/g, "$1")))];
}

function stylesOfPhone(code) {
  let styles = {};
  const Uniwind = {
    __reinit: (sheet) => {
      styles = sheet({}).stylesheet;
    },
  };
  new Function("require", code)(() => ({ Uniwind }));
  return styles;
}

const browser = classesOfBrowser(await stylesheetFor("web"));
const phone = stylesOfPhone(await stylesheetFor("android"));
/** A class that only sets variables has no style of its own. */
const hasStyle = (name) =>
  phone[name]?.some(({ entries }) => entries.some(([property]) => !property.startsWith("--")));
const missing = browser.filter((name) => !OTHERS.has(name) && !hasStyle(name));

const isClass = (name) => browser.includes(name);

/** Words that are no classes, in a component's classes or beside a class such as `p-16`. */
const unknownIn = (file) => {
  // Splits the code at quotes, and where a template has a value.
  const pieces = readFileSync(file, "utf8").split(/["`}]|\$\{/);
  return pieces.flatMap((piece, index) => {
    const names = piece.split(/\s+/).filter(Boolean);
    const isForClasses = /([cC]lassName=\{?|\bcn\(\s*)$/.test(pieces[index - 1]);
    // It may also be a sentence, or code with a comment.
    const mayBeClasses = !/[;={]/.test(piece) && names.some((name) => name.includes("-") && isClass(name));
    const isMeant = (name) => isForClasses || (mayBeClasses && /[-:]/.test(name));
    return names.filter((name) => isMeant(name) && !isClass(name)).map((name) => `${name} in ${file}`);
  });
};
const unknown = sourcesIn("src")
  .filter((file) => !file.includes(".test."))
  .flatMap(unknownIn);

function report(mistake, names) {
  if (names.length === 0) return;
  console.error([mistake, ...names].join("\n  "));
  process.exitCode = 1;
}
if (browser.length === 0) throw new Error("No style classes were found.");
report("Android has no style for these classes, so they only work in the browser:", missing);
report("There are no such classes; src/ui/theme/class-theme.ts has the theme's:", unknown);
