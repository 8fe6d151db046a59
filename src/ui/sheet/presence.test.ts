import { createPresence } from "./presence";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Closed by its owner and opened again while it rises, and then at rest. */
function reopened() {
  const present = jest.fn();
  const presence = createPresence({ present, dismiss: jest.fn() });
  for (const open of [true, false, true]) presence.want(open);
  presence.resting();
  present.mockClear();
  return { presence, present };
}

test("a reopened sheet comes back if the library begins the first closing only after the rise", () => {
  const { presence, present } = reopened();
  jest.advanceTimersByTime(150);
  expect(presence.closed(false)).toBe(false);
  expect(present).toHaveBeenCalledTimes(1);
});

test("a reopened sheet can be dragged down if the library has ignored the first closing", () => {
  const { presence, present } = reopened();
  jest.advanceTimersByTime(1000);
  expect(presence.isFallingByHand()).toBe(true);
  expect(presence.closed(false)).toBe(true);
  expect(present).not.toHaveBeenCalled();
});

test("a sheet that rises while its owner has closed it comes back once it is wanted again", () => {
  const present = jest.fn();
  const presence = createPresence({ present, dismiss: jest.fn() });
  for (const open of [true, false, true, false]) presence.want(open);
  // The first closing ends, and the second opening begins only now.
  expect(presence.closed(false)).toBe(false);
  presence.rising();
  presence.want(true);
  present.mockClear();
  expect(presence.closed(false)).toBe(false);
  expect(present).toHaveBeenCalledTimes(1);
});
