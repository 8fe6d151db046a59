import { createWaysOut, leaveAll } from "./ways-out";

test("a notification leads out at once where all can be stored, and asks for all places where one can't", async () => {
  const go = jest.fn();
  const title = { storeNow: async () => true, drop: jest.fn() };
  const releaseForm = createWaysOut().guard();
  const sheet = createWaysOut();
  sheet.guard(() => title);
  leaveAll(go);
  expect(go).not.toHaveBeenCalled();
  sheet.answer(true);
  expect([go, title.drop].map((call) => call.mock.calls.length)).toEqual([1, 1]);

  releaseForm();
  // An impatient tap leads there once.
  leaveAll(go);
  leaveAll(go);
  await new Promise(setImmediate);
  expect([go, title.drop].map((call) => call.mock.calls.length)).toEqual([2, 1]);
});

test("whoever has been asked leaves once all is stored, unless they stay", async () => {
  jest.useFakeTimers();
  const waysOut = createWaysOut();
  let store = (_isStored: boolean) => {};
  const storeNow = () => new Promise<boolean>((end) => (store = end));
  waysOut.guard(() => ({ storeNow, drop: () => undefined }));
  const go = jest.fn();
  for (const isStaying of [true, false]) {
    waysOut.leave(go);
    await jest.advanceTimersByTimeAsync(1000);
    if (isStaying) waysOut.answer(false);
    store(true);
    await jest.advanceTimersByTimeAsync(0);
    expect(go).toHaveBeenCalledTimes(isStaying ? 0 : 1);
  }
  jest.useRealTimers();
});
