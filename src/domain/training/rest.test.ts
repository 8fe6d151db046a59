import { extendRest, restFromStored, restSecondsLeft, restStatus, startRest } from "./rest";

const at = 1_000_000_000;
const minutes = (count: number) => count * 60_000;

test.each([
  [0, 1],
  ["", 1],
  ["soon", 1],
  [90.4, 90],
  [90.5, 91],
])("a rest of %p seconds lasts %p", (seconds, length) => {
  expect(startRest(seconds, at)).toEqual({ endsAt: at + length * 1000, totalSeconds: length });
});

test("seconds left are whole and never below zero", () => {
  const rest = { endsAt: at, totalSeconds: 60 };
  expect([2300, 200, -5000].map((ms) => restSecondsLeft(rest, at - ms))).toEqual([3, 1, 0]);
  expect([restStatus(rest, 1), restStatus(rest, 0), restStatus(null, 0)]).toEqual([
    "running",
    "finished",
    "idle",
  ]);
});

test("a rest that has ended is extended from now", () => {
  const rest = startRest(60, at);
  expect(extendRest(rest, 15, at)).toEqual({ endsAt: at + 75_000, totalSeconds: 75 });
  expect(extendRest(rest, 15, at + 65_000)).toEqual({ endsAt: at + 80_000, totalSeconds: 75 });
});

test("a stored rest is restored until ten minutes after its end", () => {
  const stored = JSON.stringify({ endsAt: at, totalSeconds: 60 });
  expect(restFromStored(stored, at + minutes(9))).toEqual({ endsAt: at, totalSeconds: 60 });
  expect(restFromStored(stored, at + minutes(11))).toBeNull();
  for (const broken of [null, "", "{", "7", "[]", '{"endsAt":1e15}', '{"endsAt":"soon","totalSeconds":1}']) {
    expect(restFromStored(broken, at)).toBeNull();
  }
});
