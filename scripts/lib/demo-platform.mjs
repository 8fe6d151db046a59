import { spawn } from "node:child_process";
import { chromium } from "playwright-core";
import { addressOf, bin, ON_TEST_DAY, Plain, ROOT, requireChromium, toolEnv } from "./run.mjs";

/** A browser for pictures. By default the headless shell rounds the distances between letters. */
export const pictureBrowser = async () =>
  chromium.launch({ executablePath: await requireChromium(), args: ["--font-render-hinting=none"] });

/** The development platform with a browser build, on a free port; today, or on the day of the tests. */
export async function demoPlatform(folder, { onTestDay = false } = {}) {
  const args = [...(onTestDay ? ON_TEST_DAY : []), "dev-platform/main.ts", "--web", folder];
  const platform = spawn(bin("tsx"), args, { cwd: ROOT, env: toolEnv() });
  const address = await addressOf(platform, "The development platform");
  return { address, close: () => platform.kill("SIGTERM") };
}

/** Signs a demo account in for the pages of this one's context. */
export async function signInOn(page, address, username) {
  const reply = await page.request.post(`${address}/api/auth/sign-in/username`, {
    headers: { origin: address },
    data: { username, password: "korvane-demo" },
  });
  if (!reply.ok()) throw new Plain(`"${username}" could not be signed in: ${await reply.text()}`);
}

/** As if the user had chosen scheme and language earlier: the pages of this context start with them. */
export const chosenBefore = (context, { scheme, language }) =>
  context.addInitScript(
    ([mode, locale]) => {
      if (localStorage.getItem("korvane.locale")) return;
      localStorage.setItem("korvane.colorMode", mode);
      localStorage.setItem("korvane.locale", locale);
      localStorage.setItem("korvane.direction", locale === "ar" ? "rtl" : "ltr");
    },
    [scheme, language],
  );
