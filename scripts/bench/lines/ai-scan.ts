import type { Page } from "playwright-core";
import { type Line, milliseconds, type Place, settled } from "../line";

/** A picture as large as a phone's, with noise that no compression can leave out. A string, since it runs in the page. */
const TWELVE_MEGAPIXELS = `(() => {
  const canvas = document.createElement("canvas");
  [canvas.width, canvas.height] = [4000, 3000];
  const pen = canvas.getContext("2d");
  for (let i = 0; i < 40000; i++) {
    pen.fillStyle = "hsl(" + (i * 47) % 360 + " 60% " + (20 + (i * 31) % 60) + "%)";
    pen.fillRect((i * 7919) % 4000, (i * 104729) % 3000, 60, 45);
  }
  return canvas.toDataURL("image/jpeg", 0.92).split(",")[1];
})()`;

async function withPhoto({ openAs }: Place): Promise<Page> {
  const page = await openAs("mia", "/day");
  await settled(page);
  await page.getByRole("button", { name: "Log", exact: true }).click();
  await page.getByRole("menuitem", { name: "Log food" }).click();
  await page.getByRole("button", { name: "Meal scan" }).click();
  const buffer = Buffer.from(await page.evaluate<string>(TWELVE_MEGAPIXELS), "base64");
  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "Photos", exact: true }).click();
  await (await chooser).setFiles({ name: "plate.jpg", mimeType: "image/jpeg", buffer });
  await page.getByRole("button", { name: "Analyze meal" }).waitFor();
  await page.waitForTimeout(700);
  return page;
}

const UNTIL_IT_SCANS = `new Promise((resolve) => {
  const since = performance.now();
  const look = () => {
    if (document.body.textContent.includes("Scanning meal…")) resolve(performance.now() - since);
    else requestAnimationFrame(look);
  };
  document.querySelector("[role=button][aria-label='Analyze meal']").click();
  look();
})`;

export const scanningView: Line = {
  name: "a tap on “Analyze meal” until the scanning view",
  unit: "ms",
  limit: 100,
  measure: async (place) => {
    const page = await withPhoto(place);
    const app = await page.evaluate<number>(UNTIL_IT_SCANS);
    await page.context().close();
    return { app };
  },
};

export const scanRequest: Line = {
  name: "a tap on “Analyze meal” until a photo of 12 megapixels is sent",
  unit: "ms",
  limit: 2000,
  measure: async (place) => {
    const page = await withPhoto(place);
    const app = await milliseconds(async () => {
      const sent = page.waitForRequest(/\/api\/ai\/food-scan$/);
      await page.getByRole("button", { name: "Analyze meal" }).click();
      await sent;
    });
    await page.context().close();
    return { app };
  },
};
