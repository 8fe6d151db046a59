import { API_ORIGIN } from "@/platform/server-origin";
import { type RunningPlatform, startPlatform } from "../dev-platform/server";
import { inOnePiece } from "./fake-file-system";

/** Starts a platform for the tests of a file, and sends the app's requests to it. */
export function runningPlatform(): Pick<RunningPlatform, "control" | "origin"> {
  const { fetch } = globalThis;
  let platform: RunningPlatform;
  beforeAll(async () => {
    platform = await startPlatform({ quiet: true });
    globalThis.fetch = (async (address, init) => {
      if (typeof init?.body === "string") inOnePiece(init.body);
      const response = await fetch(String(address).replace(API_ORIGIN, platform.origin), init);
      const text = response.text.bind(response);
      return Object.assign(response, { text: async () => inOnePiece(await text()) });
    }) as typeof fetch;
  });
  afterAll(async () => {
    globalThis.fetch = fetch;
    await platform.close();
  });
  return {
    get control() {
      return platform.control;
    },
    get origin() {
      return platform.origin;
    },
  };
}
