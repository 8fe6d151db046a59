import { createLeaveGuard, leaveAll } from "./leave-guard";

test("leaving all places asks one question, or none if everything can be saved", async () => {
  const go = jest.fn();
  const title = { storeNow: async () => true, drop: jest.fn() };
  const releaseForm = createLeaveGuard().guard();
  const sheet = createLeaveGuard();
  sheet.guard(() => title);
  leaveAll(go);
  expect(go).not.toHaveBeenCalled();
  sheet.answer(true);
  expect([go, title.drop].map((call) => call.mock.calls.length)).toEqual([1, 1]);

  releaseForm();
  // An impatient second tap navigates only once.
  leaveAll(go);
  leaveAll(go);
  await new Promise(setImmediate);
  expect([go, title.drop].map((call) => call.mock.calls.length)).toEqual([2, 1]);
});

test("a save that succeeds while the question is open leaves, unless the user has chosen to stay", async () => {
  jest.useFakeTimers();
  const leaveGuard = createLeaveGuard();
  let store = (_isStored: boolean) => {};
  const storeNow = () => new Promise<boolean>((end) => (store = end));
  leaveGuard.guard(() => ({ storeNow, drop: () => undefined }));
  const go = jest.fn();
  for (const isStaying of [true, false]) {
    leaveGuard.leave(go);
    await jest.advanceTimersByTimeAsync(1000);
    if (isStaying) leaveGuard.answer(false);
    store(true);
    await jest.advanceTimersByTimeAsync(0);
    expect(go).toHaveBeenCalledTimes(isStaying ? 0 : 1);
  }
  jest.useRealTimers();
});
