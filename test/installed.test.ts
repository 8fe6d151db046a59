import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { isInstalled } from "../scripts/lib/installed.mjs";

const REACT = { version: "19.2.3", integrity: "sha512-a" };
const OPTIONAL = { version: "1.0.0", integrity: "sha512-b", optional: true };
const OURS = { ...OPTIONAL, os: [process.platform], cpu: [process.arch] };
const OTHERS = { ...OPTIONAL, os: ["another"], cpu: [process.arch] };
const ALL = { "node_modules/react": REACT, "node_modules/tool-ours": OURS };
const LOCK = { "": { name: "korvane" }, ...ALL, "node_modules/tool-others": OTHERS };

const project = mkdtempSync(join(tmpdir(), "korvane-test-installed-"));
mkdirSync(join(project, "node_modules"));
writeFileSync(join(project, "package-lock.json"), JSON.stringify({ packages: LOCK }));

test.each([
  [
    "all but what other systems need",
    true,
    { ...ALL, "node_modules/react": { ...REACT, resolved: "https://…" } },
  ],
  [
    "what other systems need, as left out",
    true,
    { ...ALL, "node_modules/tool-others": { ...OTHERS, ideallyInert: true } },
  ],
  ["another version", false, { ...ALL, "node_modules/react": { ...REACT, version: "19.2.4" } }],
  ["another content", false, { ...ALL, "node_modules/react": { ...REACT, integrity: "sha512-c" } }],
  ["more", false, { ...ALL, "node_modules/react/node_modules/scheduler": REACT }],
  ["less", false, { "node_modules/tool-ours": OURS }],
  [
    "what another system has installed",
    false,
    { "node_modules/react": REACT, "node_modules/tool-others": OTHERS },
  ],
  ["a list that was broken off", false, null],
])("%s: is the lock file installed? %s", (_, isSame, packages) => {
  const list = packages ? JSON.stringify({ packages }) : '{ "packages": { "node_mod';
  writeFileSync(join(project, "node_modules/.package-lock.json"), list);
  expect(isInstalled(project)).toBe(isSame);
});
