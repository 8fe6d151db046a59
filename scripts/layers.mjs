// The direction of imports. `npm run check` runs this; alone: node scripts/layers.mjs
import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, relative, resolve } from "node:path";
import { ROOT } from "./lib/run.mjs";

const FEATURES = [
  "health",
  "auth",
  "onboarding",
  "logging",
  "day",
  "nutrition",
  "training",
  "progress",
  "messages",
  "more",
  "staff",
];
const BELOW_HOOKS = ["domain", "data", "i18n", "platform"];
const BELOW_FEATURES = ["frame", "hooks", "ui", ...BELOW_HOOKS];

const feature = {
  knows: [...FEATURES, ...BELOW_FEATURES],
  why: "A feature stands on frame/ and below. What every screen stands on belongs in frame/; what puts the app together stays in shell/, which imports the feature, not the other way round.",
};

/** What the files of each folder of src/ may import, and what to do about anything else. */
const LAYERS = {
  app: { knows: ["shell", ...FEATURES, ...BELOW_FEATURES], why: "" },
  shell: {
    knows: [...FEATURES, ...BELOW_FEATURES],
    why: "A route file names its screen, not the other way round.",
  },
  ...Object.fromEntries(FEATURES.map((name) => [name, feature])),
  frame: {
    knows: BELOW_FEATURES,
    why: "frame/ holds what every screen stands on and knows no feature. What puts features together belongs in shell/; what only one feature needs belongs in its own folder.",
  },
  hooks: {
    knows: ["hooks", ...BELOW_HOOKS],
    why: "hooks/ serve the screens and never import them, nor ui/. A failure is told by the option `tellFailure` of the write; any other notice is for the screen.",
  },
  ui: {
    knows: ["ui", "i18n", "platform"],
    why: "ui/ knows only i18n/ and platform/: hand finished texts and values in.",
  },
  data: {
    knows: ["data", ...BELOW_HOOKS],
    why: "data/ is called by hooks/ and never looks back at them or at screens.",
  },
  domain: {
    knows: ["domain", "i18n", "platform/clock", "platform/today"],
    packages: [],
    why: "domain/ holds plain functions: no React, no storage, no requests. Of the device it knows only the clock. Take what is needed as an argument.",
  },
  i18n: { knows: ["i18n", "platform"], why: "i18n/ knows only platform/." },
  platform: {
    knows: ["platform"],
    why: "platform/ is the lowest layer: it knows the device and nothing of the app.",
  },
};

const IMPORT = /(?:\bfrom |^import |\b(?:import|require)\()["']([^"']+)["']/gm;

const isOwn = (name) => name.startsWith(".") || name.startsWith("@/");
const isWithin = (place, name) => place === name || place.startsWith(`${name}/`);

function mistakesIn(file) {
  const place = relative(join(ROOT, "src"), file);
  const [folder] = place.split("/");
  const layer = LAYERS[folder];
  if (!layer)
    return [`src/${place}: scripts/layers.mjs doesn't know src/${folder}/. Say there what it may import.`];
  return [...readFileSync(file, "utf8").matchAll(IMPORT)].flatMap(([, name]) => {
    if (!isOwn(name)) {
      const isAllowed = !layer.packages || name.startsWith("@assets/") || layer.packages.includes(name);
      return isAllowed ? [] : [`src/${place} imports "${name}". ${layer.why}`];
    }
    const path = name.startsWith("@/") ? join(ROOT, "src", name.slice(2)) : resolve(dirname(file), name);
    const target = relative(join(ROOT, "src"), path);
    if (target.startsWith("..") || [folder, ...layer.knows].some((known) => isWithin(target, known)))
      return [];
    return [`src/${place} imports src/${target}. ${layer.why}`];
  });
}

// Tests and pages of the workbench may reach for anything.
const files = readdirSync(join(ROOT, "src"), { recursive: true, withFileTypes: true })
  .filter((entry) => entry.isFile() && /(?<!\.(test|bench))\.tsx?$/.test(entry.name))
  .map((entry) => join(entry.parentPath, entry.name));

const mistakes = files.flatMap(mistakesIn);
for (const mistake of mistakes) console.error(mistake);
if (mistakes.length > 0) process.exitCode = 1;
