const FEW = 4;

/**
 * Runs a job for each item, in a few parallel lanes. A failure ends only its own lane, and is thrown once all lanes have
 * ended. If each of them has failed, some items were never tried.
 */
export async function runConcurrently<Item extends object>(
  items: readonly Item[],
  job: (item: Item) => Promise<void>,
): Promise<void> {
  const waiting = [...items];
  const doNext = async (): Promise<void> => {
    for (let item = waiting.shift(); item; item = waiting.shift()) await job(item);
  };
  const ends = await Promise.allSettled(Array.from({ length: FEW }, doNext));
  for (const end of ends) if (end.status === "rejected") throw end.reason;
}
