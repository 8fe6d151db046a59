const jobs: (() => unknown)[] = [];
let isWaiting = false;

// Long enough after a start for its first screen to stand and to be used.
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

/** Does something that nobody waits for once the app has nothing else to do, one job after the other. */
export function inQuietMoment(job: () => unknown): void {
  jobs.push(job);
  if (isWaiting) return;
  isWaiting = true;
  setTimeout(next, START_MS);
}
