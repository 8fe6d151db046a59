import assert from "node:assert/strict";
import type { Locator, Page } from "playwright-core";
import { journey } from "./app";

const NARROW = { browser: { viewport: { width: 360, height: 780 } }, language: "de" } as const;

/** Taps a control two pixels inside one of its edges. The tap fails if something else would take it. */
async function tapEdge(control: Locator, side: "right" | "bottom"): Promise<void> {
  await control.scrollIntoViewIfNeeded();
  const box = await control.boundingBox();
  assert(box);
  const x = side === "right" ? box.width - 2 : box.width / 2;
  await control.click({ position: { x, y: side === "bottom" ? box.height - 2 : box.height / 2 } });
}

/** All that a screen reader says on a page: the name of a text or a control takes the place of what that shows. */
const heardOn = (page: Page): Promise<string> =>
  page.evaluate(`{
    const CONTROLS = ["button", "tab", "link", "img", "checkbox", "radio", "combobox", "slider"];
    const heard = (node, isReplaced) => {
      if (node.nodeType === Node.TEXT_NODE) return isReplaced ? "" : node.data;
      if (node.nodeType !== Node.ELEMENT_NODE || node.ariaHidden === "true") return "";
      if (getComputedStyle(node).display === "none") return "";
      const name = node.ariaLabel;
      const replaces = name && (CONTROLS.includes(node.role) || node.childElementCount === 0);
      const inner = [...node.childNodes].map((child) => heard(child, isReplaced || replaces));
      return [name, node.ariaValueText, ...inner].filter(Boolean).join(" ");
    };
    heard(document.body, false);
  }`);

/** Of "2,122" a German hears a little more than two. */
async function hearsInGerman(page: Page, expected: string): Promise<void> {
  const heard = await heardOn(page);
  assert(heard.includes(expected), heard);
  assert.doesNotMatch(heard, /\d,\d{3}/);
}

journey(
  "on a narrow phone in German a tap at the edge of a measurement's control does what that says",
  async ({ page, openAs }) => {
    await openAs("mia", "/more?section=weight");
    await tapEdge(page.getByRole("tab", { name: "4 Wo." }), "bottom");
    await page.getByRole("tab", { name: "4 Wo.", selected: true }).waitFor();
    await tapEdge(page.getByRole("button", { name: "Messung bearbeiten" }).first(), "right");
    await page.getByRole("textbox", { name: "Taille" }).waitFor();

    await openAs("mia", "/nutrition");
    await page.getByRole("button", { name: /^Montag/ }).click();
    await page.getByText(/^\d,\d{3} \/ 2,050 kcal$/).waitFor();
    await hearsInGerman(page, "/ 2.050 kcal");
  },
  NARROW,
);

journey(
  "on a narrow phone in German a tap at the edge of a coach's control does what that says",
  async ({ page, openAs }) => {
    await openAs("sara", "/coach/clients");
    await tapEdge(page.getByRole("button", { name: "Jonas Keller" }), "right");
    await page.waitForURL(/client-hub|user-jonas/);
    await openAs("sara", "/coach/clients");
    await tapEdge(page.getByRole("button", { name: "Nachricht" }).first(), "right");
    await page.waitForURL(/\/coach\/messages/);

    await openAs("sara", "/coach/nutrition");
    await page.getByRole("button", { name: /^Two snacks/ }).click();
    await tapEdge(page.getByRole("button", { name: "Kohlenhydrate", exact: true }), "bottom");
    await page.locator('[aria-label="Kohlenhydrate"][aria-selected="true"]').waitFor();
    await tapEdge(page.getByRole("button", { name: "Kohlenhydrate", exact: true }), "bottom");
    await page.getByText("2,122").first().waitFor();
    await hearsInGerman(page, "2.122");
    await openAs("sara", "/coach/dashboard");
    await page.getByText("Meine Kunden").waitFor();
    await hearsInGerman(page, "Meine Kunden");
  },
  NARROW,
);
