// Draws the short film that the development platform shows as the guide to the Day screen.
//
//   node scripts/learn-clip.mjs
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { pictureBrowser } from "./lib/demo-platform.mjs";
import { main, ROOT } from "./lib/run.mjs";

const OUT = join(ROOT, "dev-platform/demo/day-screen.mp4");

/** Runs in the browser: a ring that fills, a glass that is tapped, a meal that joins the day. */
async function film() {
  const [width, height, seconds] = [360, 640, 5];
  const canvas = Object.assign(document.createElement("canvas"), { width, height });
  const pen = canvas.getContext("2d");
  const eased = (from, to, at) => {
    const share = Math.min(1, Math.max(0, (at - from) / (to - from)));
    return share * share * (3 - 2 * share);
  };
  const box = (x, y, w, h, colour, radius = 16) => {
    pen.fillStyle = colour;
    pen.beginPath();
    pen.roundRect(x, y, w, h, radius);
    pen.fill();
  };
  const ring = (share, radius, colour) => {
    for (const [end, stroke] of [
      [1, "#262626"],
      [share, colour],
    ]) {
      pen.strokeStyle = stroke;
      pen.beginPath();
      pen.arc(width / 2, 200, radius, -Math.PI / 2, -Math.PI / 2 + end * 2 * Math.PI);
      pen.stroke();
    }
  };
  const draw = (at) => {
    box(0, 0, width, height, "#000000", 0);
    box(24, 32, 120, 22, "#ffffff", 8);
    Object.assign(pen, { lineWidth: 20, lineCap: "round" });
    ring(0.3 + 0.45 * eased(0.5, 3, at), 96, "#d83036");
    ring(0.2 + 0.4 * eased(1.5, 3, at), 68, "#378add");
    for (let glass = 0; glass < 6; glass++) {
      const full = glass < 2 ? 1 : eased(1 + (glass - 2) * 0.5, 1.3 + (glass - 2) * 0.5, at);
      box(28 + glass * 52, 340, 40, 56, "#1a1a1a", 10);
      box(28 + glass * 52, 396 - 56 * full, 40, 56 * full, "#378add", 10);
    }
    const meal = eased(3, 3.6, at);
    box(24, 420, 312, 64, "#1a1a1a");
    pen.globalAlpha = meal;
    box(24, 500 + 24 * (1 - meal), 312, 64, "#1a1a1a");
    box(36, 512 + 24 * (1 - meal), 40, 40, "#d83036", 20);
    pen.globalAlpha = 1;
    box(36, 432, 40, 40, "#7bb661", 20);
  };
  const recorder = new MediaRecorder(canvas.captureStream(24), {
    mimeType: "video/mp4;codecs=vp9",
    videoBitsPerSecond: 150_000,
  });
  const parts = [];
  recorder.ondataavailable = ({ data }) => parts.push(data);
  const ended = new Promise((done) => {
    recorder.onstop = done;
  });
  draw(0);
  recorder.start();
  const start = performance.now();
  await new Promise((done) => {
    const step = () => {
      const at = (performance.now() - start) / 1000;
      draw(at);
      if (at < seconds) requestAnimationFrame(step);
      else done();
    };
    step();
  });
  recorder.stop();
  await ended;
  const bytes = new Uint8Array(await new Blob(parts).arrayBuffer());
  return Array.from(bytes);
}

main(async () => {
  const browser = await pictureBrowser();
  try {
    const page = await browser.newPage();
    const bytes = Buffer.from(await page.evaluate(film));
    writeFileSync(OUT, bytes);
    console.log(`${OUT}: ${Math.round(bytes.length / 1024)} KB`);
  } finally {
    await browser.close();
  }
});
