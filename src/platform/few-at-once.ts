const FEW = 4;

/** Does a job for each item, a few at a time. It settles when all that was begun has ended; one failure ends its row. */
export async function fewAtOnce<Item extends object>(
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
