import { clientsFallingBehind, isOverdue } from "./boards";

test("clients without a rate come first, then the lowest rates; pending and former clients are left out", () => {
  const clients = [
    { id: "a", complianceRate: 90 },
    { id: "b", complianceRate: null },
    { id: "left", complianceRate: 0, assignmentStatus: "inactive" },
    { id: "waiting", assignmentStatus: "pending" },
    { id: "c", complianceRate: 40, assignmentStatus: "paused" },
    { id: "d", complianceRate: 65 },
    { id: "e" },
  ];
  expect(clientsFallingBehind(clients).map(({ id }) => id)).toEqual(["b", "e", "c"]);
});

test.each([
  ["2026-03-04", true],
  ["2026-03-05", false],
  ["2026-03-04T00:00:00.000Z", true],
  ["2026-03-05T00:00:00.000Z", false],
  [null, false],
  ["soon", false],
])("on 5 March a bill due on %p is overdue: %p", (dueDate, overdue) => {
  expect(isOverdue({ id: "bill", dueDate }, "2026-03-05")).toBe(overdue);
});
