test("what was done today lies behind us, however early it is", () => {
  jest.useFakeTimers({ now: new Date(2026, 5, 3, 0, 5) });
  jest.isolateModules(() => {
    const { doneBefore, momentBefore } = require("./calendar") as typeof import("./calendar");
    expect(doneBefore(0, 7)).toBe(new Date().toISOString());
    expect(doneBefore(1, 7)).toBe(momentBefore(1, 7));
  });
});
