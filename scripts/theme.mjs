// Writes the colour variables and the scales of the style classes: `node scripts/theme.mjs`.
// With --check it only says whether the written file still matches the tables.
import { readFileSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { tsImport } from "tsx/esm/api";

const { classTheme } = await tsImport("../src/ui/theme/class-theme.ts", import.meta.url);
const { cssVariablesFor, letterVariablesFor } = await tsImport(
  "../src/ui/theme/css-variables.ts",
  import.meta.url,
);

// A variable's name can't contain a dot; the class "border-1.5" finds it with an underscore.
const scale = (name, entries, write) =>
  Object.entries(entries).map(([key, value]) => `  --${name}-${key.replace(".", "_")}: ${write(value)};`);
const points = (value) => `${value}px`;
const variant = (isDark) => [
  `    @variant ${isDark ? "dark" : "light"} {`,
  ...Object.entries({ ...cssVariablesFor(isDark), ...letterVariablesFor(isDark) }).map(
    ([name, value]) => `      ${name}: ${value};`,
  ),
  "    }",
];
const CLEARED = ["color", "text", "radius", "font", "font-weight", "tracking"];

const css = [
  "/* Written by scripts/theme.mjs from the tables beside this file. */",
  "@theme {",
  ...CLEARED.map((name) => `  --${name}-*: initial;`),
  "  --spacing: 1px;",
  "}",
  "",
  "/* Inline: a colour is worked out where it is used, so that a part of the screen can have its own. */",
  "@theme inline {",
  ...scale("color", classTheme.colors, String),
  ...scale("text", Object.fromEntries(classTheme.fontSize.map((size) => [size, size])), points),
  ...scale("radius", classTheme.borderRadius, points),
  ...scale("font", classTheme.fontFamily, JSON.stringify),
  ...scale("tracking", classTheme.letterSpacing, String),
  ...scale("border-width", classTheme.borderWidth, points),
  "}",
  "",
  "@layer theme {",
  "  :root {",
  ...variant(false),
  ...variant(true),
  "  }",
  "}",
  "",
].join("\n");

const file = fileURLToPath(new URL("../src/ui/theme/theme.css", import.meta.url));
if (!process.argv.includes("--check")) {
  writeFileSync(file, css);
} else if (readFileSync(file, "utf8") !== css) {
  console.error("src/ui/theme/theme.css is out of date: run `node scripts/theme.mjs`.");
  process.exitCode = 1;
}
