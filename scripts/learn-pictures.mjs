// Takes the pictures that the development platform shows beside the steps of the coach's guide.
//
//   node scripts/learn-pictures.mjs            all of them
//   node scripts/learn-pictures.mjs players    those with "players" in their name
import { join } from "node:path";
import { browserBuild } from "./lib/browser-build.mjs";
import { demoPlatform, pictureBrowser, signInOn } from "./lib/demo-platform.mjs";
import { main, ROOT } from "./lib/run.mjs";

const OUT = join(ROOT, "dev-platform/demo/coach-guide");
const WIDTH = 412;
const RATIO = 1.6;

const client = (tab) => `/coach/clients?client=user-jonas${tab ? `&tab=${tab}` : ""}`;

/** Where each step takes place, what is tapped or held there, and what stands at the picture's top. */
const STEPS = {
  "dashboard-step1": { path: "/coach/dashboard", top: "Clients" },
  "dashboard-step2": { path: "/coach/dashboard", top: "Daily schedule" },
  "dashboard-step3": { path: "/coach/dashboard", top: "Client progress" },
  "players-step1": { path: "/coach/clients", taps: ["Invite link"], top: "Invite link" },
  "players-step2": { path: "/coach/clients", taps: [/^Waiting/], top: /^Waiting/ },
  "players-step3": { path: client("settings"), taps: ["What they can edit"], top: "What they can edit" },
  "players-step4": { path: client("settings"), taps: [/^Check-in reminder/], top: "Set follow-up" },
  "training-step1": { path: "/coach/plans", taps: ["New workout"], top: "All exercises" },
  "training-step2": { path: "/coach/plans", taps: ["Strong start"], top: "Day 1", above: 90 },
  "training-step3": { path: "/coach/plans", held: "Strong start", top: "Strong start" },
  "training-step4": { path: client("training"), top: "Training" },
  "nutrition-step1": { path: "/coach/nutrition", taps: ["New template"], top: "New template" },
  "nutrition-step2": { path: "/coach/nutrition", taps: ["Two snacks"], top: "Mon" },
  "nutrition-step3": { path: "/coach/nutrition", taps: ["Two snacks", "Assign"], top: "Assign client" },
  "review-step1": { path: client(), top: /^Client for/, above: 4 },
  "review-step2": { path: client("overview"), top: "Overview" },
  "review-step3": { path: client("progress"), top: "Progress" },
  "review-step4": { path: client("supplements"), top: "Supplement logs" },
  "messages-step1": { path: "/coach/messages", top: "Messages" },
  "messages-step2": { path: client(), top: /^Client for/, above: 4 },
  "messages-step3": { path: "/coach/settings", taps: [/^Notifications/], top: "Notifications" },
  "leads-step1": { path: "/coach/settings", top: "Settings" },
  "leads-step2": { path: "/coach/settings?settingsPage=profile", top: "Visibility" },
  "leads-step3": { path: "/coach/leads", top: "Leads" },
  "leads-step4": { path: "/coach/leads", held: "Zeynep Kaya", top: "Zeynep Kaya" },
};

async function takePicture(browser, address, [name, { path, taps = [], held, top, above = 20 }]) {
  const context = await browser.newContext({
    viewport: { width: WIDTH, height: 915 },
    deviceScaleFactor: 2,
    reducedMotion: "reduce",
    locale: "en-US",
  });
  const page = await context.newPage();
  await signInOn(page, address, "sara");
  await page.goto(address + path, { waitUntil: "networkidle" });
  const find = (text) => page.getByText(text, { exact: true }).or(page.getByLabel(text, { exact: true }));
  for (const text of taps) {
    await find(text).first().click();
    await page.waitForTimeout(800);
  }
  if (held) await find(held).first().click({ delay: 900 });
  // In the document a dialog comes after the rest of the page, so the last match is the one in it.
  const subject = taps.length > 0 || held ? find(top).last() : find(top).first();
  await subject.evaluate((element) => element.scrollIntoView({ block: "center" }));
  await page.waitForTimeout(800);
  const { y } = await subject.boundingBox();
  const height = WIDTH / RATIO;
  await page.screenshot({
    path: join(OUT, `${name}.png`),
    clip: { x: 0, y: Math.min(Math.max(0, y - above), 915 - height), width: WIDTH, height },
  });
  await context.close();
  console.log(name);
}

main(async () => {
  const platform = await demoPlatform(await browserBuild({ workbench: false }));
  const browser = await pictureBrowser();
  try {
    for (const step of Object.entries(STEPS))
      if (step[0].includes(process.argv[2] ?? "")) await takePicture(browser, platform.address, step);
  } finally {
    await browser.close();
    platform.close();
  }
});
