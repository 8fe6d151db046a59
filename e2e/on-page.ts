import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { until } from "./until";

// Helpers that find things on a page by their visible texts.

export const button = (page: Page, name: string | RegExp): Locator =>
  page.getByRole("button", { name, exact: true });

export const field = (page: Page, label: string): Locator => page.getByLabel(label, { exact: true });

/** Of two buttons with one name, this is the one in the sheet on top. */
export const press = (page: Page, name: string | RegExp): Promise<void> => button(page, name).last().click();

/** Taps after a short wait, since the app ignores touches on what has only just appeared. */
export async function touch(what: Locator): Promise<void> {
  await what.waitFor();
  await what.page().waitForTimeout(500);
  await what.tap();
}

/** Holds a row until its menu opens. After a fixed time, a browser that has stalled would take it for a tap. */
export async function openMenuOf(row: Locator): Promise<void> {
  const { mouse } = row.page();
  await row.hover();
  await mouse.down();
  await row.page().getByRole("menu").waitFor();
  await mouse.up();
}

/** Presses "Try again", unless the page's own retry, every ten seconds, is quicker. */
export async function tryAgain(page: Page): Promise<void> {
  const again = button(page, "Try again").last();
  await again.waitFor();
  await again.click().catch(async (error) => {
    if (await again.isVisible()) throw error;
  });
}

/** Resolves when the text is visible. */
export const says = (page: Page, text: string | RegExp): Promise<void> =>
  page.getByText(text).first().waitFor();

/** The same for what lies on top, such as a notice. */
export const saysOnTop = (page: Page, text: string | RegExp): Promise<void> =>
  page.getByText(text).last().waitFor();

export async function scrollDown(page: Page, distance = 3000): Promise<void> {
  await page.mouse.move(206, 600);
  await page.mouse.wheel(0, distance);
  await page.waitForTimeout(100);
}

/**
 * Scrolls an element into view with the mouse wheel: a list that is still rendering would undo any other scrolling. The
 * browser reports the new position only a moment later.
 */
export async function bringIntoView(what: Locator): Promise<void> {
  await what.waitFor();
  const { y } = (await what.boundingBox()) ?? assert.fail(`${what} isn't there`);
  await scrollDown(what.page(), y - 450);
  await what.page().waitForTimeout(200);
}

/** Scrolls down until the element exists: long lists render only what is near. */
export const scrollTo = (page: Page, what: Locator): Promise<void> =>
  until(
    async () => {
      if ((await what.count()) > 0) return true;
      await scrollDown(page);
      return false;
    },
    `There is no ${what}`,
    { seconds: 30 },
  );

/** Swipes a row of a list aside, which uncovers its actions. */
export async function pullAside(row: Locator): Promise<void> {
  // A new row ignores touches for a moment.
  await row.click({ trial: true });
  const { x, y, width, height } = (await row.boundingBox()) ?? assert.fail(`${row} isn't there`);
  const { mouse } = row.page();
  await mouse.move(x + width - 40, y + height / 2);
  await mouse.down();
  await mouse.move(x + 60, y + height / 2, { steps: 8 });
  await mouse.up();
}
