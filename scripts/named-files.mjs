// The files that the project's texts name have to exist. `npm run check` runs this; alone: node scripts/named-files.mjs
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { ROOT, run } from "./lib/run.mjs";

/** A path, or its end: "device/outbox.ts", "src/app/". */
const FILE = /^[\w@(][\w@()[\]./-]*(\.(ts|tsx|mjs|js|json|css|md)|\/)$/;
/** What a build makes, or is given. */
const NOT_HERE = /^(android\/|google-services\.json$)/;

const list = await run("git", ["ls-files", "--cached", "--others", "--exclude-standard"], { quiet: true });
if (list.code !== 0) throw new Error(list.output);
const files = list.output.split("\n").filter((file) => file && existsSync(join(ROOT, file)));
const paths = `\n${files.map((file) => `/${file}`).join("\n")}\n`;
const exists = (name) =>
  existsSync(join(ROOT, name)) || paths.includes(name.endsWith("/") ? `/${name}` : `/${name}\n`);

/** The words in quotes for code, and where links lead. */
const wordsIn = (text) =>
  [...text.matchAll(/`([^`\n]+)`|\]\(([^)]+)\)/g)].flatMap(([, code, link]) => (code ?? link).split(" "));

const mistakes = files
  .filter((file) => /^(src\/.+|[^/]+)\.md$/.test(file))
  .flatMap((file) =>
    wordsIn(readFileSync(join(ROOT, file), "utf8"))
      .filter((word) => FILE.test(word) && !NOT_HERE.test(word) && !exists(word))
      .map((word) => `${file} names ${word}, which doesn't exist.`),
  );
for (const mistake of mistakes) console.error(mistake);
if (mistakes.length > 0) process.exitCode = 1;
