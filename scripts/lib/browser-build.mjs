// The browser build, as the development platform serves it.
import { readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { exportedApp } from "./exported-app.mjs";

// More parts than a phone has fast cores gain nothing.
const PARTS = 4;

/** Splits the app's big script, since a browser parses several scripts in parallel, but each one on a single core. */
function cutScript(folder) {
  const page = join(folder, "index.html");
  const html = readFileSync(page, "utf8");
  const [tag, address] = [...html.matchAll(/<script src="([^"]+)" defer><\/script>/g)].at(-1);
  const script = readFileSync(join(folder, address), "utf8");
  const starts = Array.from({ length: PARTS }, (_, part) =>
    part === 0 ? 0 : script.indexOf("\n__d(", (script.length * part) / PARTS) + 1,
  );
  const tags = starts.map((start, part) => {
    const name = address.replace(/\.js$/, `-${part}.js`);
    writeFileSync(join(folder, name), script.slice(start, starts[part + 1]));
    return tag.replace(address, name);
  });
  rmSync(join(folder, address));
  writeFileSync(page, html.replace(tag, tags.join("")));
}

/** The folder with the browser build for the development platform. */
export const browserBuild = ({ workbench = true } = {}) =>
  exportedApp("browser", {
    env: { EXPO_PUBLIC_API_ORIGIN: "same-origin", ...(workbench ? { EXPO_PUBLIC_WORKBENCH: "1" } : {}) },
    finish: cutScript,
  });
