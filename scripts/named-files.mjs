// Checks that what the project's texts name exists: files, and functions in the file beside them. `npm run check` runs
// this; alone: node scripts/named-files.mjs
import { existsSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { ROOT, run } from "./lib/run.mjs";

/** A path, or its end: "device/outbox.ts", "src/app/". */
const FILE = /^[\w@(][\w@()[\]./-]*(\.(ts|tsx|mjs|js|json|css|md)|\/)$/;
/** A name and its file: "`useWrite` (`hooks/core/write.ts`)", "`failed` in `sender.ts`". */
const PAIR = /`\.?(\w+)(?:[(<][^`\n]*)?` (?:\((?:\w+ in )?|in )`([^`\s]+\.tsx?)`/g;
/** Files that a build generates, or that are provided for it. */
const NOT_HERE = /^(android\/|releases\/|google-services\.json$)/;

const list = await run("git", ["ls-files", "--cached", "--others", "--exclude-standard"], { quiet: true });
if (list.code !== 0) throw new Error(list.output);
const files = list.output.split("\n").filter((file) => file && existsSync(join(ROOT, file)));
const paths = `\n${files.map((file) => `/${file}`).join("\n")}\n`;
const exists = (name) =>
  existsSync(join(ROOT, name)) || paths.includes(name.endsWith("/") ? `/${name}` : `/${name}\n`);

/** The words in inline code. */
const wordsIn = (text) => [...text.matchAll(/`([^`\n]+)`/g)].flatMap(([, code]) => code.split(" "));

/** The targets of links and pictures: "../README.md#tests". */
const linksIn = (text) =>
  [...text.matchAll(/\]\(([^)]+)\)|\bsrc="([^"]+)"/g)]
    .map(([, link, picture]) => link ?? picture)
    .filter((link) => !/^\w+:/.test(link));

/** The anchors of a text's headings. */
const anchorsIn = (text) =>
  [...text.matchAll(/^#+ (.+)$/gm)].map(([, title]) =>
    title
      .toLowerCase()
      .replace(/[^\p{L}\p{N} _-]/gu, "")
      .replaceAll(" ", "-"),
  );

const textOf = (file) => readFileSync(join(ROOT, file), "utf8");

/** The file that a text means: one beside it, or one whose path ends so. */
const fileOf = (path, text) =>
  files.find((file) => file === join(dirname(text), path)) ??
  files.find((file) => `/${file}`.endsWith(`/${path}`));
const defines = (file, name) =>
  new RegExp(`\\b(const|function|class|interface|type) ${name}\\b|\\b${name}\\??[:=]`).test(textOf(file));

function leadsNowhere(link, text) {
  const [path, anchor] = link.split("#");
  const target = path ? join(dirname(text), path) : text;
  return !existsSync(join(ROOT, target)) || (anchor && !anchorsIn(textOf(target)).includes(anchor));
}

function mistakesIn(text) {
  const content = textOf(text);
  const missing = wordsIn(content).filter((word) => FILE.test(word) && !NOT_HERE.test(word) && !exists(word));
  const broken = linksIn(content).filter((link) => leadsNowhere(link, text));
  const misplaced = [...content.matchAll(PAIR)].filter(([, name, path]) => {
    const file = fileOf(path, text);
    return file !== undefined && !defines(file, name);
  });
  return [
    ...missing.map((word) => `${text} names ${word}, which doesn't exist.`),
    ...broken.map((link) => `${text} links to ${link}, which doesn't exist.`),
    ...misplaced.map(([, name, path]) => `${text} says that ${name} is in ${path}, but it isn't.`),
  ];
}

const mistakes = files.filter((file) => /^((src|docs)\/.+|[^/]+)\.md$/.test(file)).flatMap(mistakesIn);
for (const mistake of mistakes) console.error(mistake);
if (mistakes.length > 0) process.exitCode = 1;
