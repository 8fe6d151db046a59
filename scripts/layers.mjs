// The direction of imports, as rules for the linter. `node scripts/layers.mjs` writes them into biome.json.
import { execFileSync } from "node:child_process";
import { readFileSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { bin } from "./lib/run.mjs";

const FEATURES = [
  "health",
  "shell",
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
const ABOVE_HOOKS = ["app", ...FEATURES];

/** What the files of a folder may not import, and why. */
const LAYERS = [
  {
    folder: "platform",
    no: [...ABOVE_HOOKS, "hooks", "ui", "domain", "data", "i18n"],
    why: "platform/ is the lowest layer: it knows the device and nothing of the app.",
  },
  {
    folder: "i18n",
    no: [...ABOVE_HOOKS, "hooks", "ui", "domain", "data"],
    why: "i18n/ knows only platform/.",
  },
  {
    folder: "domain",
    no: [...ABOVE_HOOKS, "hooks", "ui", "data"],
    why: "domain/ holds plain rules: it knows only i18n/ and the clock of platform/.",
  },
  {
    folder: "data",
    no: [...ABOVE_HOOKS, "hooks", "ui"],
    why: "data/ is called by hooks/ and never looks back at them or at screens.",
  },
  {
    folder: "ui",
    no: [...ABOVE_HOOKS, "hooks", "domain", "data"],
    why: "ui/ knows only i18n/ and platform/: hand finished texts and values in.",
  },
  {
    folder: "hooks",
    no: [...ABOVE_HOOKS, "ui"],
    why: "hooks/ serve the screens and never import them; ui/ stands beside.",
  },
  ...FEATURES.map((folder) => ({
    folder,
    no: ["app"],
    why: "A route file names its screen, not the other way round.",
  })),
];

const LIBRARIES = {
  domain: {
    group: ["react", "react/*", "react-native", "react-native-*", "expo", "expo-*", "@tanstack/*", "uniwind"],
    message:
      "domain/ holds plain functions: no React, no storage, no requests. Take what is needed as an argument.",
  },
};

// Folders inside domain/ bear the names of features, so "../day" is no feature there.
const pathsTo = (layer, folder) => [
  `@/${layer}/**`,
  ...(folder === "domain" ? [] : [`../${layer}/**`]),
  `../../${layer}/**`,
  `../../../${layer}/**`,
];

const overrides = LAYERS.map(({ folder, no, why }) => ({
  includes: [`src/${folder}/**`],
  linter: {
    rules: {
      style: {
        noRestrictedImports: {
          level: "error",
          options: {
            patterns: [
              {
                group: no.flatMap((layer) => pathsTo(layer, folder)),
                message: why,
              },
              ...(LIBRARIES[folder] ? [LIBRARIES[folder]] : []),
            ],
          },
        },
      },
    },
  },
}));

const file = new URL("../biome.json", import.meta.url);
const config = JSON.parse(readFileSync(file, "utf8"));
config.overrides = [
  ...overrides,
  // Tests may reach for anything, also for the development platform.
  {
    includes: ["**/*.test.ts", "**/*.test.tsx", "test/**", "e2e/**"],
    linter: { rules: { style: { noRestrictedImports: "off", noNonNullAssertion: "off" } } },
  },
];
writeFileSync(file, `${JSON.stringify(config, null, 2)}\n`);
execFileSync(bin("biome"), ["format", "--write", fileURLToPath(file)]);
