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
