import { useState } from "react";

/**
 * Which records of a list something is being done with. Several may be under way, and a write knows only its newest.
 *
 *     const { isBusy, during } = useBusyIds();
 *     <Row disabled={isBusy(id)} onPress={() => during(id, remove.mutateAsync(id)).catch(tell)} />
 */
export function useBusyIds() {
  const [busyIds, setBusyIds] = useState<readonly string[]>([]);
  // It stays the same, and with it the list that it is handed to.
  const during = <Result>(id: string, job: Promise<Result>): Promise<Result> => {
    setBusyIds((before) => [...before, id]);
    return job.finally(() => setBusyIds((before) => before.filter((other) => other !== id)));
  };
  return { isBusy: (id: string) => busyIds.includes(id), during };
}
