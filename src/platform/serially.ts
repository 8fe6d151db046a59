const last = new Map<string, Promise<unknown>>();

/**
 * Runs jobs that share a key one after another, in the order in which they were asked for.
 * Reading a record, changing it and writing it back is one job. A failed job doesn't stop the next.
 * A job must not ask for its own key again: it would wait for itself.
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
