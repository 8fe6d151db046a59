import { atMost } from "./patience";

/** Looks again until it is so, for at most so long. */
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
