import { API_ORIGIN } from "@/platform/server-origin";
import { type RunningPlatform, startPlatform } from "../dev-platform/server";

/** A platform for the tests of a file. The app's requests reach it. */
export function runningPlatform(): Pick<RunningPlatform, "control" | "origin"> {
  const { fetch } = globalThis;
  let platform: RunningPlatform;
  beforeAll(async () => {
    platform = await startPlatform({ quiet: true });
    globalThis.fetch = ((address, init) =>
      fetch(String(address).replace(API_ORIGIN, platform.origin), init)) as typeof fetch;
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
