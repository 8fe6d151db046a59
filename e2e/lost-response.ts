import type { Page } from "playwright-core";

/** Loses the response to the next POST to this path. A dropped connection wouldn't do: browsers retry it. */
export async function loseResponse(page: Page, path: string): Promise<void> {
  let isLost = false;
  await page.route(`**/api${path}`, async (route) => {
    if (isLost || route.request().method() !== "POST") return route.fallback();
    isLost = true;
    await route.fetch();
    await route.abort("connectionreset");
  });
}
