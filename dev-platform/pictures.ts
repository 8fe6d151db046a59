import { setTimeout as wait } from "node:timers/promises";
import { type Colour, drawnPicture } from "./demo/picture";

const COLOURS: Record<string, Colour> = { "red.png": [216, 48, 54], "blue.png": [55, 138, 221] };
const SLOW_MS = 3000;

/** Test pictures for the app's image views: plain ones, a slow one and a missing one. */
export async function answerPicture(path: string): Promise<Response> {
  const name = path.replace("/pictures/", "");
  if (name === "slow.png") await wait(SLOW_MS, undefined, { ref: false });
  const colour = name === "slow.png" ? COLOURS["blue.png"] : COLOURS[name];
  if (!colour)
    return new Response("<!doctype html><title>Not found</title><h1>There is no such page</h1>", {
      status: 404,
      headers: { "Content-Type": "text/html; charset=utf-8" },
    });
  const circle = { from: [50, 50], to: [50, 50], width: 30, colour: [255, 255, 255] } as const;
  return new Response(new Uint8Array(drawnPicture({ wall: colour, lines: [circle] })), {
    headers: { "Content-Type": "image/png", "Cache-Control": "no-store" },
  });
}

/** Whether a browser requests this as an image, except for files of the browser build. */
export const isForPicture = (request: Request): boolean =>
  request.headers.get("sec-fetch-dest") === "image" &&
  !/^\/(assets\/|favicon)/.test(new URL(request.url).pathname);
