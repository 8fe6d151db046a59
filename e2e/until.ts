import { atMost } from "./timeouts";

/** Polls until the condition is true; throws after the timeout. */
export async function until(
  isTrue: () => Promise<boolean>,
  what: string,
  { seconds = 12 } = {},
): Promise<void> {
  const end = Date.now() + atMost(seconds);
  while (!(await isTrue())) {
    if (Date.now() > end) throw new Error(what);
    await new Promise((resolve) => setTimeout(resolve, 200));
  }
}
