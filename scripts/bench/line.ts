import type { Browser, BrowserContextOptions, Page } from "playwright-core";
import type { RunningPlatform } from "../../dev-platform/server";

/** The app with its workbench, the app as released, and an app of one screen. */
export type Build = "app" | "plain" | "empty";

/** The environment of a measurement. */
export interface Place {
  browser: Browser;
  platform: RunningPlatform;
  /** Folders of the browser builds. */
  builds: Record<Build, string>;
  /** A fresh phone-sized page on one of the builds. */
  open(which: Build, path?: string, options?: BrowserContextOptions): Promise<Page>;
  /** The same on a path of the app, as a demo account that is signed in. */
  openAs(name: string, path: string): Promise<Page>;
}

export interface Line {
  name: string;
  unit: "ms" | "kB";
  /** The highest acceptable value. */
  limit?: number;
  /** The highest acceptable ratio to the empty app's value. */
  ratioLimit?: number;
  /** One measurement; the bench repeats it and takes the median. */
  measure(place: Place): Promise<{ app: number; empty?: number }>;
  /** The number of measurements; 5 by default. */
  times?: number;
}

export const milliseconds = async (job: () => Promise<unknown> | unknown): Promise<number> => {
  const since = performance.now();
  await job();
  return performance.now() - since;
};

/** Resolves when the app is usable: its tabs are drawn and the splash is gone. */
export async function settled(page: Page): Promise<void> {
  await page.getByRole("tab").first().waitFor();
  await page.getByRole("progressbar", { name: "Korvane" }).waitFor({ state: "detached" });
  await page.waitForTimeout(500);
}

/** A tab of the app's bar, by its name: cards on a page have tabs of their own. */
export const tabNamed = (page: Page, name: string) => page.getByRole("tab", { name, exact: true });
