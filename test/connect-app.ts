import { API_ORIGIN } from "@/platform/server-origin";

/** Lets the app's requests reach a platform that runs for the test. Gives back what ends it. */
export function connectApp({ origin }: { origin: string }): () => void {
  const before = globalThis.fetch;
  globalThis.fetch = ((address, init) =>
    before(String(address).replace(API_ORIGIN, origin), init)) as typeof fetch;
  return () => {
    globalThis.fetch = before;
  };
}
