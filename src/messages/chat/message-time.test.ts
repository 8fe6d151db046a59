import { lastTimeOf } from "./message-time";

test.each([
  ["2026-03-05T09:05:00", "09:05 AM"],
  ["2026-03-04T23:59:00", "Mar 4"],
  [null, ""],
])("in a list, a message of %s shows %p on the fifth", (createdAt, shown) => {
  expect(lastTimeOf(createdAt, "en", "2026-03-05")).toBe(shown);
});
