import { readFile } from "node:fs/promises";

// What the guides show: `scripts/learn-clip.mjs` has drawn the film, `scripts/learn-pictures.mjs` takes the pictures.
const FILM = "/learn/day-screen.mp4";
const PICTURE = /^\/learn\/coach\/([a-z]+-step\d\.png)$/;

export const isGuide = (path: string): boolean => path.startsWith("/learn/");

export async function answerGuide(path: string): Promise<Response> {
  const [, picture] = PICTURE.exec(path) ?? [];
  const file = path === FILM ? "day-screen.mp4" : picture && `coach-guide/${picture}`;
  const content = file && (await readFile(new URL(`demo/${file}`, import.meta.url)).catch(() => null));
  // Some steps have no picture, to show how the app handles that.
  if (!content) return new Response("Not found", { status: 404 });
  return new Response(new Uint8Array(content), {
    headers: { "Content-Type": picture ? "image/png" : "video/mp4" },
  });
}
