import { reloadScript, restartProcess } from "./restart-process";

type Job = () => unknown;

const LONGEST_WAIT = 3000;
const jobs = new Set<Job>();

/** Registers a job to run before the app restarts itself; returns the function that removes it. */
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

/** Restarts the app after the registered jobs, with a timeout of three seconds. */
export async function restartApp(): Promise<void> {
  await finishJobs();
  if (!restartProcess()) await reloadScript();
}
