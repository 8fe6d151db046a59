// Adds or changes a text in all three languages and keeps the keys in order.
//
//   node scripts/texts.mjs set app.day.undo "Undo" "Rückgängig" "تراجع"
//   node scripts/texts.mjs remove app.day.undo
//   node scripts/texts.mjs find undo
import { mkdirSync, readFileSync, rmdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { main, Plain, ROOT } from "./lib/run.mjs";

const LANGUAGES = ["en", "de", "ar"];
const fileOf = (language) => join(ROOT, "src/i18n", `${language}.json`);
const read = (language) => JSON.parse(readFileSync(fileOf(language), "utf8"));

function write(language, texts) {
  const sorted = Object.fromEntries(Object.entries(texts).sort(([a], [b]) => (a < b ? -1 : 1)));
  writeFileSync(fileOf(language), `${JSON.stringify(sorted, null, 2)}\n`);
}

/** Two calls at once must not write over each other. */
async function alone(job) {
  const lock = join(ROOT, "src/i18n/.lock");
  for (let tries = 0; ; tries++) {
    try {
      mkdirSync(lock);
      break;
    } catch {
      if (tries > 100) throw new Plain(`Somebody else is changing the texts; if not, remove ${lock}.`);
      await new Promise((done) => setTimeout(done, 100));
    }
  }
  try {
    job();
  } finally {
    rmdirSync(lock);
  }
}

main(async () => {
  const [action, key, ...texts] = process.argv.slice(2);
  if (action === "find" && key) {
    const all = LANGUAGES.map(read);
    const wanted = key.toLowerCase();
    for (const name of Object.keys(all[0]))
      if ([name, ...all.map((one) => one[name])].some((text) => String(text).toLowerCase().includes(wanted)))
        console.log([name, ...all.map((one) => one[name])].join("  |  "));
    return;
  }
  const complete = action === "set" ? texts.length === LANGUAGES.length : action === "remove";
  if (!key || !complete)
    throw new Plain('Usage: node scripts/texts.mjs set <key> "<English>" "<German>" "<Arabic>"');
  await alone(() =>
    LANGUAGES.forEach((language, index) => {
      const { [key]: _, ...others } = read(language);
      write(language, action === "set" ? { ...others, [key]: texts[index] } : others);
    }),
  );
});
