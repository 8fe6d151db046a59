import type { Browser, BrowserContextOptions, Page } from "playwright-core";
import type { RunningPlatform } from "../../dev-platform/server";

/** The app with its workbench, the app as people have it, and an app of one screen. */
export type Build = "app" | "plain" | "empty";

/** Where a line of the bench measures: the app and, where that says something, the empty one. */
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
  /** What a person should not have to wait longer than. */
  limit?: number;
  /** How many times the empty app's figure it may be. */
  ratioLimit?: number;
  /** One measurement; the bench repeats it and takes the median. */
  measure(place: Place): Promise<{ app: number; empty?: number }>;
  /** How often; 5 if not said. */
  times?: number;
}

export const milliseconds = async (job: () => Promise<unknown> | unknown): Promise<number> => {
  const since = performance.now();
  await job();
  return performance.now() - since;
};

/** Until the app stands there to be used: its tabs are drawn and the splash over them is gone. */
export async function settled(page: Page): Promise<void> {
  await page.getByRole("tab").first().waitFor();
  await page.getByRole("progressbar", { name: "Korvane" }).waitFor({ state: "detached" });
  await page.waitForTimeout(500);
}

/** A tab of the app's bar, by its name: cards on a page have tabs of their own. */
export const tabNamed = (page: Page, name: string) => page.getByRole("tab", { name, exact: true });
