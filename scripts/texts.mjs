// Adds, changes, removes and finds texts in all three languages and keeps the keys in order.
//
//   node scripts/texts.mjs add app.day.undo "Undo" "Rückgängig" "تراجع"
//   node scripts/texts.mjs set app.day.undo "Undo" "Rückgängig" "تراجع"     (a key that is there already)
//   node scripts/texts.mjs remove app.day.undo
//   node scripts/texts.mjs find undo
//
// A key that ends in _one takes "" for German where the plural serves 1 as well.
import { mkdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { main, Plain, ROOT } from "./lib/run.mjs";

const LANGUAGES = ["en", "de", "ar"];
const LOCK = join(ROOT, "src/i18n/.lock");
const fileOf = (language) => join(ROOT, "src/i18n", `${language}.json`);
const read = (language) => JSON.parse(readFileSync(fileOf(language), "utf8"));

/** Replaces the file atomically: a build that reads at the same time never gets half of it. */
function write(language, texts) {
  const sorted = Object.fromEntries(Object.entries(texts).sort(([a], [b]) => (a < b ? -1 : 1)));
  const whole = join(LOCK, `${language}.json`);
  writeFileSync(whole, `${JSON.stringify(sorted, null, 2)}\n`);
  renameSync(whole, fileOf(language));
}

/** A lock, since parallel calls would overwrite each other's texts. One left by a killed call expires after 10 s. */
async function alone(job) {
  for (;;) {
    try {
      mkdirSync(LOCK);
      break;
    } catch (error) {
      if (error.code !== "EEXIST") throw error;
      const since = statSync(LOCK, { throwIfNoEntry: false })?.mtimeMs ?? Date.now();
      if (Date.now() - since > 10_000) rmSync(LOCK, { recursive: true, force: true });
      else await new Promise((done) => setTimeout(done, 20 + Math.random() * 50));
    }
  }
  try {
    job();
  } finally {
    rmSync(LOCK, { recursive: true, force: true });
  }
}

const placeholders = (text) => [...new Set(text.match(/\{\w+\}/g))].sort().join(" ");

function refuse(key, texts, known, action) {
  const [english] = texts;
  const names = Object.keys(known);
  const within = names.find((name) => name.startsWith(`${key}.`) || key.startsWith(`${name}.`));
  if (within) return `${key} and ${within} can't both be texts.`;
  if (action === "add" && key in known) return `${key} is there already: "${known[key]}". "set" changes it.`;
  if (action === "set" && !(key in known)) return `There is no ${key} yet. "add" adds it.`;
  if (key.endsWith("_one")) return key.slice(0, -4) in known ? null : `Add ${key.slice(0, -4)} first.`;
  if (texts.some((text) => !text.trim())) return "A text is empty.";
  if (texts.some((text) => placeholders(text) !== placeholders(english)))
    return `All three need the same placeholders: ${placeholders(english) || "none"}.`;
  return null;
}

function find(word) {
  const all = LANGUAGES.map(read);
  for (const key of Object.keys(all[0])) {
    const row = [key, ...all.map((texts) => texts[key] ?? "")].join("  |  ");
    if (row.toLowerCase().includes(word.toLowerCase())) console.log(row);
  }
}

main(async () => {
  const [action, key, ...texts] = process.argv.slice(2);
  if (action === "find" && key) return find(key);
  const writes = ["add", "set"].includes(action) && texts.length === LANGUAGES.length;
  if (!key || !(writes || action === "remove"))
    throw new Plain(
      'Usage: node scripts/texts.mjs add|set|remove|find <key> "<English>" "<German>" "<Arabic>"',
    );
  await alone(() => {
    const wrong = writes && refuse(key, texts, read("en"), action);
    if (wrong) throw new Plain(wrong);
    LANGUAGES.forEach((language, index) => {
      const { [key]: _, ...others } = read(language);
      write(language, writes && texts[index] ? { ...others, [key]: texts[index] } : others);
    });
  });
});
