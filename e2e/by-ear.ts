import type { Page } from "playwright-core";
import { until } from "./until";

/** What a screen reader says at the focus: role and name. Empty if the focus is lost. */
export async function heardAtFocus(page: Page): Promise<string> {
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

/** Resolves once the focus is there. */
export async function isAt(page: Page, place: string | RegExp): Promise<void> {
  let heard = "";
  const isThere = async () => {
    heard = await heardAtFocus(page);
    return typeof place === "string" ? heard === place : place.test(heard);
  };
  await until(isThere, `It isn't "${place}" where one is`).catch((error) => {
    throw new Error(`${error.message}, but "${heard}"`);
  });
}

/** Presses Tab until the focus is there; returns all stops on the way. */
export async function goTo(page: Page, place: RegExp): Promise<string[]> {
  const stops: string[] = [];
  while (!place.test(stops.at(-1) ?? "")) {
    if (stops.length > 40) throw new Error(`The keyboard doesn't come to "${place}", but to ${stops.join()}`);
    await page.keyboard.press("Tab");
    stops.push(await heardAtFocus(page));
  }
  return stops;
}

/** Moves the focus there with Tab, and presses Enter. */
export async function pressAt(page: Page, place: RegExp): Promise<void> {
  await goTo(page, place);
  await page.keyboard.press("Enter");
}
