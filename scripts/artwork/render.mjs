// Renders SVG to PNG in a browser.
import { pictureBrowser } from "../lib/demo-platform.mjs";

/** Runs `job(shoot)`; `shoot(html, {width, height, scale})` gives the page as a PNG with a clear background. */
export const withRenderer = async (job) => {
  const browser = await pictureBrowser();
  try {
    const shoot = async (html, { width, height, scale = 1 }) => {
      const page = await browser.newPage({ viewport: { width, height }, deviceScaleFactor: scale });
      await page.setContent(`<style>body{margin:0}svg{display:block}</style>${html}`);
      const png = await page.screenshot({ omitBackground: true });
      await page.close();
      return png;
    };
    return await job(shoot);
  } finally {
    await browser.close();
  }
};
