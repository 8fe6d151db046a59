const last = new Map<string, Promise<unknown>>();

/**
 * A mutex for each key: jobs that share one run one after another, in the order of the calls. Do a read-modify-write in
 * a single job. A failed job doesn't stop the next. A job must not request its own key again, which would be a
 * deadlock.
 */
export function serially<T>(key: string, job: () => Promise<T> | T): Promise<T> {
  const before = last.get(key) ?? Promise.resolve();
  const run = before.then(job, job);
  const settled = run.then(
    () => undefined,
    () => undefined,
  );
  last.set(key, settled);
  void settled.then(() => {
    if (last.get(key) === settled) last.delete(key);
  });
  return run;
}
