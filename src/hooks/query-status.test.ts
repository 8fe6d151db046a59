import { isColdListPending, isColdPending } from "./query-status";

test("a skeleton shows on the first load only", () => {
  const first = { isPending: true };
  expect([
    isColdPending(undefined),
    isColdPending(first),
    isColdPending({ isPending: true, data: [] }),
  ]).toEqual([true, true, false]);
  expect([isColdListPending(undefined), isColdListPending(first), isColdListPending(first, [1])]).toEqual([
    false,
    true,
    false,
  ]);
});
