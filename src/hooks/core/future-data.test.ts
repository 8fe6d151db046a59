import { QueryObserver } from "@tanstack/react-query";
import { emitAppEvent } from "@/platform/events";
import { createAppQueryClient } from "@/shell/AppQueryProvider";

const HOUR_MS = 3_600_000;

test('after a fast clock was corrected, data fetched "in the future" are refetched on the next return', async () => {
  const right = Date.now();
  jest.useFakeTimers({ now: right + 4 * HOUR_MS });
  const client = createAppQueryClient();
  const read = jest.fn(async () => "here");
  const show = (name: string, staleTime: number) =>
    new QueryObserver(client, { queryKey: [name], queryFn: () => read(), staleTime }).subscribe(() => {});
  const stops = [show("appointments", 30_000), show("invitation", Number.POSITIVE_INFINITY)];
  stops.push(show("closed", 30_000));
  await jest.advanceTimersByTimeAsync(0);
  stops.pop()?.();
  expect(read).toHaveBeenCalledTimes(3);
  const isOld = () =>
    ["appointments", "invitation", "closed"].map((name) => client.getQueryState([name])?.isInvalidated);

  emitAppEvent("focus");
  expect(isOld()).toEqual([false, false, false]);
  jest.setSystemTime(right);
  // Browsers report a return twice.
  emitAppEvent("focus");
  emitAppEvent("focus");
  expect(isOld()).toEqual([true, false, true]);
  await jest.advanceTimersByTimeAsync(0);
  expect(read).toHaveBeenCalledTimes(4);
  expect(isOld()).toEqual([false, false, true]);
  for (const stop of stops) stop();
  client.clear();
  jest.useRealTimers();
});
