// What every journey begins with: a platform of its own, a phone-sized page, and the app open on it.
import { join } from "node:path";
import { test } from "node:test";
import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type Page,
} from "playwright-core";
import { DEMO_PASSWORD } from "../dev-platform/demo/accounts";
import { type PlatformOptions, type RunningPlatform, startPlatform } from "../dev-platform/server";
import { clockAhead, putClockForward } from "../test/test-day";
import { watchOver } from "./controls";
import { atMost, SLOWNESS } from "./timeouts";

export interface Visit {
  page: Page;
  platform: RunningPlatform;
  /** Opens a path of the app. */
  open(path?: string): Promise<void>;
  /** Signs a demo account in through the form. */
  signIn(name: string, password?: string): Promise<void>;
  /** Opens a path of the app as a demo account that is signed in already. */
  openAs(name: string, path?: string): Promise<void>;
}

interface Options {
  language?: "en" | "de" | "ar";
  browser?: BrowserContextOptions;
  platform?: PlatformOptions;
  /** A video that the phone's camera shows; access to the camera is then granted. */
  film?: string;
}

const cameraWith = (film: string) => [
  "--use-fake-device-for-media-stream",
  "--use-fake-ui-for-media-stream",
  `--use-file-for-fake-video-capture=${film}`,
];

const PHONE: BrowserContextOptions = {
  // What the most common phone, of 360 × 800, leaves to the app.
  viewport: { width: 360, height: 732 },
  hasTouch: true,
  isMobile: true,
  locale: "en-US",
  // Makes the app open without its splash. A journey about motion overrides it with `browser`.
  reducedMotion: "reduce",
};

/** A new browser context, with its clock on the day of the tests. */
export async function newPhone(browser: Browser, options?: BrowserContextOptions): Promise<BrowserContext> {
  const context = await browser.newContext(options);
  await context.addInitScript(putClockForward, clockAhead());
  return context;
}

/**
 * An end-to-end test that uses the running app as a person would. A failed one leaves a screenshot and a trace in
 * `out/`. It is retried once by `npm test`, with a warning, since any step may fail on a busy machine.
 */
export function journey(title: string, walk: (visit: Visit) => Promise<void>, options: Options = {}): void {
  const hasSecondTry = process.env.KORVANE_SECOND_TRY === "1";
  test(title, { timeout: atMost(hasSecondTry ? 240 : 120) }, async () => {
    try {
      await walkOnce(title, walk, options);
    } catch (error) {
      if (!hasSecondTry) throw error;
      // In one line, because `npm test` prints no others.
      console.warn(`"${title}" is walked once more after: ${String(error).replace(/\s+/g, " ")}`);
      await walkOnce(`${title} again`, walk, options);
    }
  });
}

async function walkOnce(
  title: string,
  walk: (visit: Visit) => Promise<void>,
  options: Options,
): Promise<void> {
  const platform = await startPlatform({
    webDir: process.env.KORVANE_WEB,
    quiet: true,
    ...options.platform,
  });
  const browser = await chromium.launch({
    executablePath: process.env.KORVANE_CHROMIUM,
    args: options.film ? cameraWith(options.film) : [],
  });
  const context = await newPhone(browser, { ...PHONE, ...options.browser });
  // Without `screenshots`, which take a third more processor time.
  await context.tracing.start({ snapshots: true });
  const faultsOfControls = await watchOver(context);
  const page = await context.newPage();
  page.setDefaultTimeout(atMost(15));
  if (SLOWNESS > 1) {
    const processor = await context.newCDPSession(page);
    await processor.send("Emulation.setCPUThrottlingRate", { rate: SLOWNESS });
  }
  if (options.language) {
    const { language } = options;
    await context.addInitScript((code) => {
      if (localStorage.getItem("korvane.locale")) return;
      localStorage.setItem("korvane.locale", code);
      localStorage.setItem("korvane.direction", code === "ar" ? "rtl" : "ltr");
    }, language);
  }
  const open = async (path = "/") => void (await page.goto(platform.origin + path));
  const signIn = async (name: string, password = DEMO_PASSWORD) => {
    await page.getByTestId("sign-in").click();
    await page.getByTestId("sign-in-with-email").click();
    await page.getByTestId("sign-in-name").fill(name);
    await page.getByTestId("sign-in-password").fill(password);
    await page.getByTestId("sign-in-submit").click();
  };
  const openAs = async (username: string, path?: string) => {
    const reply = await fetch(`${platform.origin}/api/auth/sign-in/username`, {
      method: "POST",
      headers: { origin: platform.origin, "content-type": "application/json" },
      body: JSON.stringify({ username, password: DEMO_PASSWORD }),
    });
    if (!reply.ok) throw new Error(`"${username}" could not be signed in: ${await reply.text()}`);
    // Leaves out the cookies' expiry, which the browser would compare with the real clock.
    const cookies = reply.headers.getSetCookie().map((cookie) => {
      const [, name = "", value = ""] = /^([^=]+)=([^;]*)/.exec(cookie) ?? [];
      return { name, value, url: platform.origin, httpOnly: true };
    });
    await context.addCookies(cookies);
    await open(path);
  };
  try {
    await walk({ page, platform, open, signIn, openAs });
    const faults = await faultsOfControls();
    if (faults.length > 0) throw new Error(`Some controls can't be heard or touched:\n${faults.join("\n")}`);
  } catch (error) {
    const record = join(__dirname, "../out", title.replace(/\W+/g, "-"));
    await page.screenshot({ path: `${record}.png` }).catch(() => undefined);
    await context.tracing.stop({ path: `${record}.zip` }).catch(() => undefined);
    throw error;
  } finally {
    await browser.close();
    await platform.close();
  }
}
