import type { Locator, Page } from "playwright-core";

// What journeys find on a page, by the words that a person reads there.

export const button = (page: Page, name: string | RegExp): Locator =>
  page.getByRole("button", { name, exact: true });

export const field = (page: Page, label: string): Locator => page.getByLabel(label, { exact: true });

/** Of two buttons with one name, this is the one in the sheet on top. */
export const press = (page: Page, name: string | RegExp): Promise<void> => button(page, name).last().click();

/** Settles when the text can be read. */
export const says = (page: Page, text: string | RegExp): Promise<void> =>
  page.getByText(text).first().waitFor();

/** The same for what lies on top, such as a notice. */
export const saysOnTop = (page: Page, text: string | RegExp): Promise<void> =>
  page.getByText(text).last().waitFor();
