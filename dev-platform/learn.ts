import { readFile } from "node:fs/promises";

// `scripts/learn-clip.mjs` has drawn it. The other guides have no film here, so that the app shows what it says then.
const CLIP = "/learn/day-screen.mp4";

export const isGuide = (path: string): boolean => path.startsWith("/learn/");

export async function answerGuide(path: string): Promise<Response> {
  if (path !== CLIP) return new Response("Not found", { status: 404 });
  const film = await readFile(new URL("demo/day-screen.mp4", import.meta.url));
  return new Response(new Uint8Array(film), { headers: { "Content-Type": "video/mp4" } });
}
