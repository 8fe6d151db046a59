// Takes the pictures in the README, always of the same day: they change only when the app does.
//
//   node scripts/readme-pictures.mjs
import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { noon, putClockForward } from "../test/test-day.js";
import { browserBuild } from "./lib/browser-build.mjs";
import { chosenBefore, demoPlatform, pictureBrowser, signInOn } from "./lib/demo-platform.mjs";
import { main, Plain, ROOT } from "./lib/run.mjs";

const OUT = join(ROOT, "docs/pictures");
const PHONE = { width: 412, height: 915 };
const SHARPNESS = 2;
const LONGEST_MS = 120_000;

/** Who looks at which page, and a text that is there only once the page has its data. */
const PICTURES = {
  day: { as: "jonas", path: "/day", shows: "Chicken breast" },
  train: { as: "jonas", path: "/train", scheme: "dark", shows: "Start workout" },
  nutrition: { as: "jonas", path: "/nutrition", language: "ar", shows: "صدر دجاج" },
  coach: { as: "sara", path: "/coach/dashboard", shows: "Theo Brandt" },
};

/** The page once it has looked the same for three seconds: all is loaded then, and nothing moves. */
async function settledPicture(page, name) {
  const end = Date.now() + LONGEST_MS;
  for (let last, since = Date.now(); Date.now() < end; ) {
    const picture = await page.screenshot();
    if (!last?.equals(picture)) [last, since] = [picture, Date.now()];
    else if (Date.now() - since > 3000) return picture;
    await page.waitForTimeout(500);
  }
  throw new Plain(`"${name}" doesn't come to rest.`);
}

async function takePicture(browser, address, [name, { as, path, shows, scheme = "light", language = "en" }]) {
  const context = await browser.newContext({
    viewport: PHONE,
    deviceScaleFactor: SHARPNESS,
    reducedMotion: "reduce",
    locale: "en-US",
  });
  await context.addInitScript(putClockForward, noon - Date.now());
  await chosenBefore(context, { scheme, language });
  const page = await context.newPage();
  await signInOn(page, address, as);
  await page.goto(address + path);
  await page.getByText(shows, { exact: true }).first().waitFor({ timeout: LONGEST_MS });
  const picture = await settledPicture(page, name);
  await context.close();
  return picture;
}

/** With the round corners of a phone, on no background. As WebP it takes a third of the room. */
async function framed(browser, picture) {
  const page = await browser.newPage({
    viewport: { width: PHONE.width * SHARPNESS, height: PHONE.height * SHARPNESS },
  });
  await page.setContent(
    `<body style="margin:0"><img src="data:image/png;base64,${picture.toString("base64")}"
      style="display:block;box-sizing:border-box;width:100%;border:2px solid #8888;border-radius:72px">`,
  );
  const devtools = await page.context().newCDPSession(page);
  await devtools.send("Emulation.setDefaultBackgroundColorOverride", { color: { r: 0, g: 0, b: 0, a: 0 } });
  const { data } = await devtools.send("Page.captureScreenshot", { format: "webp", quality: 85 });
  await page.close();
  return Buffer.from(data, "base64");
}

main(async () => {
  const platform = await demoPlatform(await browserBuild(), { onTestDay: true });
  const browser = await pictureBrowser();
  mkdirSync(OUT, { recursive: true });
  try {
    for (const one of Object.entries(PICTURES)) {
      const file = join(OUT, `${one[0]}.webp`);
      writeFileSync(file, await framed(browser, await takePicture(browser, platform.address, one)));
      console.log(file);
    }
  } finally {
    await browser.close();
    platform.close();
  }
});
