import type { Page } from "playwright-core";
import { fillWithCopies } from "../copies";
import { type Line, type Place, settled } from "../line";

const CHECK_INS = 1000;

/** From the tap on a section until what belongs there has been drawn. A string, since it runs in the page. */
const opening = (section: string, isThere: string) => `new Promise((resolve, reject) => {
  const since = performance.now();
  setTimeout(() => reject(new Error("${section} never came")), 20000);
  const look = () => {
    if (${isThere}) requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - since)));
    else requestAnimationFrame(look);
  };
  [...document.querySelectorAll("[role=tab]")].find((tab) => tab.textContent === "${section}").click();
  look();
})`;

const atHealth = async (page: Page) => {
  await page.goto(`${new URL(page.url()).origin}/more`);
  await settled(page);
  await page.getByText("Workout days").waitFor();
};

const body: Line = {
  name: "opening the body page with 1,000 check-ins until its chart shows",
  unit: "ms",
  limit: 300,
  measure: async (place) => {
    await fillWithCopies(place, "measurements", CHECK_INS, "date");
    const page = await place.openAs("mia", "/more");
    await atHealth(page);
    const chart = `document.querySelector('[aria-label="Weight trend chart"] path')`;
    const app = await page.evaluate<number>(opening("Body", chart));
    await page.context().close();
    return { app };
  },
};

async function pageWithPhotos({ openAs }: Place): Promise<Page> {
  const page = await openAs("mia", "/workbench/progress?bare=1&case=photos");
  await page.waitForLoadState("networkidle");
  await page.getByText("0 photos on this phone").click();
  await page.getByText("150 photos on this phone").waitFor({ timeout: 120_000 });
  return page;
}

let filled: Promise<Page> | undefined;

const photos: Line = {
  name: "opening the photos with 150 on the phone until twelve show",
  unit: "ms",
  limit: 1000,
  measure: async (place) => {
    filled ??= pageWithPhotos(place);
    const page = await filled;
    await atHealth(page);
    const pictures = `[...document.querySelectorAll('[role=button] img[src^="data:image/jpeg"]')]`;
    const all = `${pictures}.filter((img) => img.complete && img.naturalWidth > 0).length >= 12`;
    return { app: await page.evaluate<number>(opening("Photos", all)) };
  },
};

export const progressLines = [body, photos];
