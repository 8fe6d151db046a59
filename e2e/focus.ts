import type { Page } from "playwright-core";
import { until } from "./until";

/** What a screen reader announces for the focused element: role and name. Empty if the focus is lost. */
export async function announcedAtFocus(page: Page): Promise<string> {
  const reader = await page.context().newCDPSession(page);
  try {
    const { result } = await reader.send("Runtime.evaluate", { expression: "document.activeElement" });
    const { objectId } = result;
    const { nodes } = await reader.send("Accessibility.getPartialAXTree", {
      objectId,
      fetchRelatives: false,
    });
    const [at] = nodes;
    const isLost = !at || at.ignored || at.role?.value === "RootWebArea";
    return isLost ? "" : `${at.role?.value} ${at.name?.value}`;
  } finally {
    await reader.detach();
  }
}

/** Resolves once the focus is at the element with this role and name. */
export async function waitForFocus(page: Page, place: string | RegExp): Promise<void> {
  let heard = "";
  const isThere = async () => {
    heard = await announcedAtFocus(page);
    return typeof place === "string" ? heard === place : place.test(heard);
  };
  await until(isThere, `The focus isn't at "${place}"`).catch((error) => {
    throw new Error(`${error.message}, but "${heard}"`);
  });
}

/** Presses Tab until the focus is at the element; returns all stops on the way. */
export async function tabTo(page: Page, place: RegExp): Promise<string[]> {
  const stops: string[] = [];
  while (!place.test(stops.at(-1) ?? "")) {
    if (stops.length > 40) throw new Error(`Tab doesn't lead to "${place}", but to ${stops.join()}`);
    await page.keyboard.press("Tab");
    stops.push(await announcedAtFocus(page));
  }
  return stops;
}

/** Moves the focus to the element with Tab, and presses Enter. */
export async function tabToAndPress(page: Page, place: RegExp): Promise<void> {
  await tabTo(page, place);
  await page.keyboard.press("Enter");
}
