import { chromium } from "playwright-core";
import { startPlatform } from "../../dev-platform/server";
import { foodLines } from "./lines/food";

(async () => {
  const browser = await chromium.launch({ executablePath: process.env.KORVANE_CHROMIUM });
  const platform = await startPlatform({ webDir: "/tmp/f1/web", quiet: true });
  const openAs = async (username: string, path: string) => {
    const context = await browser.newContext({
      viewport: { width: 412, height: 915 },
      hasTouch: true,
      isMobile: true,
    });
    const page = await context.newPage();
    page.setDefaultTimeout(15000);
    await page.goto(platform.origin);
    await page.request.post(`${platform.origin}/api/auth/sign-in/username`, {
      headers: { origin: platform.origin },
      data: { username, password: "korvane-demo" },
    });
    await page.goto(platform.origin + path);
    return page;
  };
  for (const line of foodLines.slice(1))
    for (let i = 0; i < 3; i++)
      console.log(line.name, await line.measure({ openAs } as never).catch((e) => e.message.slice(-1500)));
  process.exit(0);
})();
