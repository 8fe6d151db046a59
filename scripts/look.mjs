// Takes pictures of the running app at phone size.
//
//   node scripts/look.mjs /workbench/button --dark --ar --out /tmp/x.png
//
//   --web <folder or address>  a browser build or a running server (or KORVANE_LOOK); without it the app as it is now,
//                              built first when something has changed
//   --build                    makes the build in that folder first, with the workbench
//   --dark, --ar, --de         scheme and language; --each shows light, dark and Arabic side by side
//   --as <user name>           signs a demo account in first (mia, jonas, sara …), on a platform of its own
//   --offline                  cuts the connection before the taps
//   --tap <text>               presses what bears this text or label, or the text of this key; may be given several times
//   --letters <percent>        letters as large as a person has set them on the phone: 150, 200 (never smaller)
//   --width, --height <pixels> what the phone leaves to the app (360 and 732, as the most common one)
//   --wait <ms>                waits before the picture (300)
//   --full                     the page in its whole length
//   --out <file>               where the picture goes (/tmp/look.png)
import { readFileSync, writeFileSync } from "node:fs";
import { join, resolve } from "node:path";
import { parseArgs } from "node:util";
import { browserBuild } from "./lib/browser-build.mjs";
import { chosenBefore, demoPlatform, pictureBrowser, signInOn } from "./lib/demo-platform.mjs";
import { bin, main, Plain, ROOT, run, toolEnv } from "./lib/run.mjs";
import { serveFolder } from "./lib/serve-folder.mjs";

const flag = { type: "boolean", default: false };
const { values: options, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    web: { type: "string", default: process.env.KORVANE_LOOK },
    build: flag,
    dark: flag,
    ar: flag,
    de: flag,
    each: flag,
    full: flag,
    as: { type: "string" },
    offline: flag,
    tap: { type: "string", multiple: true, default: [] },
    letters: { type: "string", default: "100" },
    width: { type: "string", default: "360" },
    height: { type: "string", default: "732" },
    wait: { type: "string", default: "300" },
    out: { type: "string", default: "/tmp/look.png" },
    help: flag,
  },
});

/** The comment at the top of this file. */
function help() {
  const [head] = readFileSync(new URL(import.meta.url), "utf8").split("\nimport ");
  return head.replace(/^\/\/ ?/gm, "");
}

async function build(folder) {
  const env = toolEnv({ EXPO_PUBLIC_API_ORIGIN: "same-origin", EXPO_PUBLIC_WORKBENCH: "1" });
  const args = ["export", "--platform", "web", "--output-dir", folder];
  const { code, output } = await run(bin("expo"), args, { env, quiet: true });
  if (code !== 0) throw new Plain(`The browser app could not be built:\n${output.slice(-4000)}`);
}

async function startOf(web) {
  if (/^https?:/.test(web)) return { address: web.replace(/\/$/, ""), close: () => undefined };
  if (web && options.build) await build(resolve(web));
  const folder = web ? resolve(web) : await browserBuild();
  return options.as ? demoPlatform(folder) : serveFolder(folder);
}

/** Makes the window as high as its longest scrolling content. Repeated, since more may appear once there is room. */
async function stretchToContent(page) {
  for (let round = 0; round < 3; round++) {
    const hidden = await page.evaluate(() =>
      Math.max(...[...document.querySelectorAll("div")].map((box) => box.scrollHeight - box.clientHeight)),
    );
    const { width, height } = page.viewportSize();
    await page.setViewportSize({ width, height: Math.min(height + hidden, 8000) });
    await page.waitForTimeout(200);
  }
}

/** The network may be quiet while a busy machine hasn't drawn anything yet. */
const somethingDrawn = (page) =>
  page.waitForFunction(() => {
    const app = document.getElementById("root");
    return app?.textContent.trim() || app?.querySelector("svg, img, canvas");
  });

/** Waits until the splash has faded out; a page that shows one itself keeps it. */
const splashGone = (page) =>
  page
    .getByRole("progressbar", { name: /^(Korvane|كورفان)$/ })
    .first()
    .waitFor({ state: "detached", timeout: 2000 })
    .catch(() => undefined);

/**
 * Android's larger letters, line heights included. Only mobile browsers have `text-size-adjust`, where the app reads
 * the scale. Texts that don't grow on Android, or not as far (`allowFontScaling`, `maxFontSizeMultiplier`), do here.
 */
function enlargeLetters(percent) {
  const letters = new CSSStyleSheet();
  letters.replaceSync(`html { text-size-adjust: ${percent}% !important }`);
  document.adoptedStyleSheets = [letters];
}

const textsIn = (language) => JSON.parse(readFileSync(join(ROOT, `src/i18n/${language}.json`), "utf8"));

async function tap(page, wanted, language) {
  const text = textsIn(language)[wanted] ?? wanted;
  const target = page
    .getByText(text, { exact: true })
    .or(page.getByLabel(text, { exact: true }))
    .first();
  await target.waitFor().catch(() => {
    const keys = Object.entries(textsIn("en")).flatMap(([key, english]) => (english === wanted ? key : []));
    throw new Plain(
      `Nothing on the page says "${text}" (language: ${language}). A text's key works in every language${
        keys.length > 0 ? `: ${keys.map((key) => `--tap ${key}`).join(" or ")}` : " (src/i18n/en.json)"
      }.`,
    );
  });
  await target.click();
}

async function takePicture(browser, address, { scheme, language }) {
  const hasLargeLetters = options.letters !== "100";
  const context = await browser.newContext({
    viewport: { width: Number(options.width), height: Number(options.height) },
    deviceScaleFactor: 2,
    isMobile: hasLargeLetters,
    // Makes the app open without its splash, and stops all motion.
    reducedMotion: "reduce",
    // Otherwise a server started by `npm start` shows it in a phone's frame.
    extraHTTPHeaders: { "x-without-frame": "1" },
  });
  await chosenBefore(context, { scheme, language });
  if (hasLargeLetters) await context.addInitScript(enlargeLetters, options.letters);
  const page = await context.newPage();
  page.on("pageerror", (error) => console.error(`error on the page: ${error.message}`));
  page.on("console", (line) => line.type() === "error" && console.error(`console: ${line.text()}`));
  if (options.as) await signInOn(page, address, options.as);
  await page.goto(address + (positionals[0] ?? "/"), { waitUntil: "networkidle" });
  await somethingDrawn(page);
  await page.evaluate(() => document.fonts.ready);
  if (options.offline) await context.setOffline(true);
  for (const wanted of options.tap) {
    await tap(page, wanted, language);
    await page.waitForTimeout(Number(options.wait));
  }
  await page.waitForTimeout(Number(options.wait));
  await splashGone(page);
  if (options.full) await stretchToContent(page);
  const picture = await page.screenshot();
  await context.close();
  return picture;
}

async function sideBySide(browser, pictures) {
  const page = await browser.newPage({ deviceScaleFactor: 1.25 });
  const images = pictures.map(
    (png) => `<img width="${options.width}" src="data:image/png;base64,${png.toString("base64")}">`,
  );
  const width = Number(options.width) * pictures.length + 8 * (pictures.length - 1);
  await page.setViewportSize({ width, height: Number(options.height) });
  await page.setContent(
    `<body style="margin:0;display:flex;align-items:start;gap:8px;background:#888">${images.join("")}</body>`,
  );
  return page.screenshot({ fullPage: true });
}

const language = options.ar ? "ar" : options.de ? "de" : "en";
const looks = options.each
  ? [
      { scheme: "light", language: "en" },
      { scheme: "dark", language: "en" },
      { scheme: "light", language: "ar" },
    ]
  : [{ scheme: options.dark ? "dark" : "light", language }];

main(async () => {
  if (options.help) return console.log(help());
  const site = await startOf(options.web);
  const browser = await pictureBrowser();
  try {
    const pictures = await Promise.all(looks.map((look) => takePicture(browser, site.address, look)));
    writeFileSync(options.out, options.each ? await sideBySide(browser, pictures) : pictures[0]);
    console.log(options.out);
  } finally {
    await browser.close();
    site.close();
  }
});
