import { useState } from "react";

/**
 * The ids of a list's records that have a write in flight. There may be several, and a mutation only knows its latest
 * call.
 *
 *     const { isBusy, during } = useBusyIds();
 *     <Row disabled={isBusy(id)} onPress={() => during(id, remove.mutateAsync(id)).catch(tell)} />
 */
export function useBusyIds() {
  const [busyIds, setBusyIds] = useState<readonly string[]>([]);
  // Doesn't depend on `busyIds`, so it stays the same function and the list that gets it isn't re-rendered.
  const during = <Result>(id: string, job: Promise<Result>): Promise<Result> => {
    setBusyIds((before) => [...before, id]);
    return job.finally(() => setBusyIds((before) => before.filter((other) => other !== id)));
  };
  return { isBusy: (id: string) => busyIds.includes(id), during };
}
