import { cpSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { chromium } from "playwright-core";
import { DEMO_PASSWORD } from "../../dev-platform/demo/accounts";
import { type RunningPlatform, startPlatform } from "../../dev-platform/server";
import { SLOWNESS } from "../../e2e/timeouts";
import { copyOfApp } from "../lib/app-copy.mjs";
import { bin, ROOT, run, toolEnv } from "../lib/run.mjs";
import type { Build, Line, Place } from "./line";
import { scanningView, scanRequest } from "./lines/ai-scan";
import { backupLines } from "./lines/backup";
import { bundle } from "./lines/bundle";
import { nextMonth } from "./lines/calendar";
import { chartLines } from "./lines/charts";
import { chatLines } from "./lines/chat";
import { clientLines } from "./lines/clients";
import { companyColorLines } from "./lines/company-colors";
import { consoleLines } from "./lines/console";
import { dayLines } from "./lines/day";
import { deviceStore } from "./lines/device-store";
import { drinkLogging } from "./lines/drinks";
import { exerciseHistory } from "./lines/exercise-history";
import { exerciseLines } from "./lines/exercises";
import { foodLines } from "./lines/food";
import { healthOverview } from "./lines/health";
import { activitySearch } from "./lines/logging";
import { lookLines } from "./lines/look";
import { templateFood } from "./lines/meal-templates";
import { longMenu } from "./lines/menu";
import { settingsOpening } from "./lines/more";
import { foodTick } from "./lines/nutrition";
import { programLines } from "./lines/programs";
import { progressLines } from "./lines/progress";
import { sheetOpening, sheetTyping } from "./lines/sheet";
import { shellLines } from "./lines/shell";
import { signInLines } from "./lines/sign-in";
import { staffListLines } from "./lines/staff-lists";
import { startSize, startUp } from "./lines/start-up";
import { supplementSearch } from "./lines/supplements";
import { texts } from "./lines/texts";
import { typingLine } from "./lines/typing";
import { weightOpening } from "./lines/weight";
import { workoutLines } from "./lines/workout";
import { workspaceLines } from "./lines/workspace";

const LINES: Line[] = [
  startUp,
  startSize,
  typingLine,
  ...signInLines,
  ...shellLines,
  ...dayLines,
  ...lookLines,
  ...chartLines,
  ...chatLines,
  drinkLogging,
  activitySearch,
  foodTick,
  supplementSearch,
  weightOpening,
  healthOverview,
  ...progressLines,
  sheetOpening,
  sheetTyping,
  longMenu,
  texts,
  bundle,
  exerciseHistory,
  ...exerciseLines,
  ...programLines,
  ...foodLines,
  scanningView,
  scanRequest,
  ...deviceStore,
  ...backupLines,
  ...staffListLines,
  ...workoutLines,
  ...workspaceLines,
  ...companyColorLines,
  ...clientLines,
  ...consoleLines,
  templateFood,
  nextMonth,
  settingsOpening,
];

const LINE_MS = 10 * 60_000;

/** An app of one screen, built by the same tools. */
async function emptyBuild(): Promise<string> {
  const folder = copyOfApp("empty", { without: ["src"] });
  const packages = JSON.parse(readFileSync(join(ROOT, "package.json"), "utf8"));
  writeFileSync(join(folder, "package.json"), JSON.stringify({ ...packages, main: "expo-router/entry" }));
  cpSync(join(ROOT, "scripts/bench/empty-app"), join(folder, "src/app"), { recursive: true });
  mkdirSync(join(folder, "src/ui"), { recursive: true });
  cpSync(join(ROOT, "src/ui/global.css"), join(folder, "src/ui/global.css"));
  cpSync(join(ROOT, "src/ui/theme"), join(folder, "src/ui/theme"), {
    recursive: true,
    filter: (path) => !/\.tsx?$/.test(path),
  });
  const build = join(folder, "web");
  const result = await run(bin("expo"), ["export", "--platform", "web", "--output-dir", build], {
    cwd: folder,
    quiet: true,
    // Metro's cache remembers the path of the routes, so each folder needs a cache of its own.
    env: toolEnv({ EXPO_PUBLIC_BUILT_IN: folder }),
  });
  if (result.code !== 0) throw new Error(result.output);
  return build;
}

const median = (values: number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

const verdict = (value: number, limit: number) => (value <= limit ? `within ${limit}` : `OVER ${limit}`);

async function measure(line: Line, place: Place): Promise<void> {
  const results: { app: number; empty?: number }[] = [];
  for (let round = 0; round < (line.times ?? 5); round++) results.push(await line.measure(place));
  const app = median(results.map((result) => result.app));
  const show = (value: number) => `${value < 10 ? value.toFixed(1) : Math.round(value)} ${line.unit}`;
  const parts = [show(app)];
  if (results[0]?.empty !== undefined) {
    const empty = median(results.map((result) => result.empty ?? 0));
    parts.push(`empty app ${show(empty)}`, `ratio ${(app / empty).toFixed(2)}`);
    if (line.ratioLimit) parts.push(verdict(app / empty, line.ratioLimit));
  }
  if (line.limit) parts.push(verdict(app, line.limit));
  console.log(`${line.name}: ${parts.join(", ")}`);
}

/** Ends a line that waits in the page for something that no longer appears. */
async function hanging(): Promise<never> {
  await wait(LINE_MS, undefined, { ref: false });
  throw new Error(`Nothing was measured within ${LINE_MS / 60_000} minutes.`);
}

async function main(): Promise<void> {
  const wanted = LINES.filter(({ name }) => name.includes(process.argv[2] ?? ""));
  const builds = {
    app: process.env.KORVANE_WEB ?? "",
    plain: process.env.KORVANE_WEB_PLAIN ?? "",
    empty: await emptyBuild(),
  };
  const browser = await chromium.launch({ executablePath: process.env.KORVANE_CHROMIUM });
  const platforms: Record<Build, RunningPlatform> = {
    app: await startPlatform({ webDir: builds.app, quiet: true }),
    plain: await startPlatform({ webDir: builds.plain, quiet: true }),
    empty: await startPlatform({ webDir: builds.empty, quiet: true, demo: false }),
  };
  const open: Place["open"] = async (which, path = "/", options = {}) => {
    const context = await browser.newContext({
      viewport: { width: 412, height: 915 },
      hasTouch: true,
      isMobile: true,
      ...options,
    });
    const page = await context.newPage();
    if (SLOWNESS > 1) {
      const processor = await context.newCDPSession(page);
      await processor.send("Emulation.setCPUThrottlingRate", { rate: SLOWNESS });
    }
    await page.goto(platforms[which].origin + path);
    return page;
  };
  const openAs: Place["openAs"] = async (username, path) => {
    const page = await open("app");
    const { origin } = platforms.app;
    await page.request.post(`${origin}/api/auth/sign-in/username`, {
      headers: { origin },
      data: { username, password: DEMO_PASSWORD },
    });
    await page.goto(origin + path);
    return page;
  };
  const place = { browser, platform: platforms.app, builds, open, openAs };
  const failed: string[] = [];
  for (const line of wanted)
    try {
      await Promise.race([measure(line, place), hanging()]);
    } catch (error) {
      console.error(`${line.name}: FAILED`, error);
      failed.push(line.name);
      // Isolates the next line from this one.
      await Promise.all(browser.contexts().map((context) => context.close()));
      await place.platform.control.clearFaults();
    }
  if (failed.length > 0) {
    console.error(["Not measured:", ...failed].join("\n  "));
    process.exitCode = 1;
  }
  await browser.close();
  await Promise.all(Object.values(platforms).map((platform) => platform.close()));
}

main().catch((error) => {
  console.error(error);
  // The platforms are still running, and would keep the process alive.
  process.exit(1);
});
