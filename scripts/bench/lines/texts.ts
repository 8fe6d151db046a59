import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Browser } from "playwright-core";
import { startPlatform } from "../../../dev-platform/server";
import { copyOfApp } from "../../lib/app-copy.mjs";
import { bin, run, toolEnv } from "../../lib/run.mjs";
import type { Line } from "../line";

const KEPT = /^(lang|mobile\.(openWeb|useWebConsoleBody)|app\.shell)/;

/** The same app with a few texts in each language. */
async function buildWithFewTexts(): Promise<string> {
  const folder = copyOfApp("few-texts");
  for (const language of ["en", "de", "ar"]) {
    const file = join(folder, `src/i18n/${language}.json`);
    const texts = Object.entries(JSON.parse(readFileSync(file, "utf8")));
    writeFileSync(file, JSON.stringify(Object.fromEntries(texts.filter(([key]) => KEPT.test(key)))));
  }
  const build = join(folder, "web");
  const result = await run(bin("expo"), ["export", "--platform", "web", "--output-dir", build], {
    cwd: folder,
    quiet: true,
    // Metro's cache remembers the path of the routes, so each folder needs a cache of its own.
    env: toolEnv({
      EXPO_PUBLIC_API_ORIGIN: "same-origin",
      EXPO_PUBLIC_WORKBENCH: "1",
      EXPO_PUBLIC_BUILT_IN: folder,
    }),
  });
  if (result.code !== 0) throw new Error(result.output);
  return build;
}

/** From the request to the first words on the screen. */
async function firstWords(browser: Browser, webDir: string): Promise<number> {
  const platform = await startPlatform({ webDir, quiet: true, demo: false });
  const context = await browser.newContext({ locale: "de-DE" });
  const page = await context.newPage();
  await page.goto(platform.origin);
  const shown = await page.waitForFunction(() =>
    document.getElementById("root")?.textContent.trim() ? performance.now() : null,
  );
  const time = Number(await shown.jsonValue());
  await context.close();
  await platform.close();
  return time;
}

let few: Promise<string> | undefined;

export const texts: Line = {
  name: "what all texts add to the start, beside a few of them",
  unit: "ms",
  limit: 30,
  times: 15,
  measure: async ({ browser, builds }) => {
    few ??= buildWithFewTexts();
    const beside = await firstWords(browser, await few);
    return { app: (await firstWords(browser, builds.app)) - beside };
  },
};
