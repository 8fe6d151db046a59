// Checks the direction of imports. `npm run check` runs this; alone: node scripts/layers.mjs
import { relative } from "node:path";
import { importsOf, sourcesIn } from "./lib/imports.mjs";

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
const BELOW_SYNC = ["domain", "data", "i18n", "platform"];
const BELOW_HOOKS = ["sync", ...BELOW_SYNC];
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
  sync: {
    knows: BELOW_SYNC,
    why: "sync/ takes changes from hooks/ and never looks back at them or at screens. What both need belongs here or in data/.",
  },
  data: {
    knows: ["data", ...BELOW_SYNC],
    why: "data/ is called by sync/ and hooks/ and never looks back at them or at screens.",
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

const isWithin = (place, name) => place === name || place.startsWith(`${name}/`);

function mistakesIn(file) {
  const [, folder] = file.split("/");
  const layer = LAYERS[folder];
  if (!layer)
    return [`${file}: scripts/layers.mjs doesn't know src/${folder}/. Say there what it may import.`];
  return importsOf(file).flatMap(({ name, path }) => {
    if (path === null) {
      const isAllowed = !layer.packages || name.startsWith("@assets/") || layer.packages.includes(name);
      return isAllowed ? [] : [`${file} imports "${name}". ${layer.why}`];
    }
    const target = relative("src", path);
    if (target.startsWith("..") || [folder, ...layer.knows].some((known) => isWithin(target, known)))
      return [];
    return [`${file} imports ${path}. ${layer.why}`];
  });
}

// Tests and pages of the workbench may import anything.
const files = sourcesIn("src").filter((file) => !/\.(test|bench)\.tsx?$/.test(file));

const mistakes = files.flatMap(mistakesIn);
for (const mistake of mistakes) console.error(mistake);
if (mistakes.length > 0) process.exitCode = 1;
