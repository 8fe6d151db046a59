import { journey } from "./app";
import { button } from "./on-page";

journey(
  "on a laptop a click on a demo account signs in, and a narrow window shows the app alone",
  async ({ page, open }) => {
    const app = page.frameLocator("iframe");
    await open();
    await button(page, /^Jonas/).click();
    await app.getByText("Hey, Jonas").waitFor();
    await app.getByRole("tab", { name: "Train" }).click();
    await page.waitForURL("**/train");
    await page.reload();
    await app.getByRole("tab", { name: "Train", selected: true }).waitFor();
    await button(page, /^Sara/).click();
    await app.getByText("Hello Sara").waitFor();

    await page.setViewportSize({ width: 412, height: 915 });
    await button(page, /^Sara/).waitFor({ state: "hidden" });
    await page.waitForFunction(() => document.querySelector("iframe")?.clientWidth === innerWidth);

    // As `scripts/look.mjs` opens it.
    await page.setExtraHTTPHeaders({ "x-without-frame": "1" });
    await page.reload();
    await page.getByText("Hello Sara").waitFor();
  },
  {
    platform: { desk: true },
    browser: { viewport: { width: 1280, height: 720 }, isMobile: false, hasTouch: false },
  },
);
