import { reloadScript, restartProcess } from "./restart-process";

type Job = () => unknown;

const LONGEST_WAIT = 3000;
const jobs = new Set<Job>();

/** Has `job` done before the app restarts itself. Returns the function that takes it back. */
export function beforeRestart(job: Job): () => void {
  jobs.add(job);
  return () => {
    jobs.delete(job);
  };
}

async function finishJobs(): Promise<void> {
  const all = Promise.allSettled([...jobs].map(async (job) => job()));
  let timer: ReturnType<typeof setTimeout> | undefined;
  const longEnough = new Promise((resolve) => {
    timer = setTimeout(resolve, LONGEST_WAIT);
  });
  await Promise.race([all, longEnough]);
  clearTimeout(timer);
}

/** Starts the app anew, after what still has to be written. A job that hangs holds it up for three seconds. */
export async function restartApp(): Promise<void> {
  await finishJobs();
  if (!restartProcess()) await reloadScript();
}
