import { readFile } from "node:fs/promises";

// What the guides show. `scripts/learn-clip.mjs` has drawn the film, `scripts/look.mjs` the coach's screens. The others
// are missing here, so that the app shows what it does then.
const FILES: Readonly<Record<string, { file: string; type: string }>> = {
  "/learn/day-screen.mp4": { file: "day-screen.mp4", type: "video/mp4" },
  "/learn/coach/leads-step1.png": { file: "coach-guide/leads-step1.png", type: "image/png" },
  "/learn/coach/leads-step2.png": { file: "coach-guide/leads-step2.png", type: "image/png" },
  "/learn/coach/messages-step3.png": { file: "coach-guide/messages-step3.png", type: "image/png" },
};

export const isGuide = (path: string): boolean => path.startsWith("/learn/");

export async function answerGuide(path: string): Promise<Response> {
  const found = Object.hasOwn(FILES, path) ? FILES[path] : undefined;
  if (!found) return new Response("Not found", { status: 404 });
  const content = await readFile(new URL(`demo/${found.file}`, import.meta.url));
  return new Response(new Uint8Array(content), { headers: { "Content-Type": found.type } });
}
