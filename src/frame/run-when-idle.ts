const jobs: (() => unknown)[] = [];
let isWaiting = false;

// Enough time after a start for the first screen to be drawn and used.
const START_MS = 3000;
const BETWEEN_MS = 50;

const idle = (job: () => void) =>
  typeof requestIdleCallback === "function" ? requestIdleCallback(() => job(), { timeout: 5000 }) : job();

function next(): void {
  const job = jobs.shift();
  isWaiting = job !== undefined;
  if (!job) return;
  idle(async () => {
    await Promise.resolve(job()).catch(() => undefined);
    setTimeout(next, BETWEEN_MS);
  });
}

/** Runs background jobs one by one when the app is idle. */
export function runWhenIdle(job: () => unknown): void {
  jobs.push(job);
  if (isWaiting) return;
  isWaiting = true;
  setTimeout(next, START_MS);
}
