import type { CoachClient } from "@/domain/staff/records";
import { canBeWrittenTo, needsAttention, offeredFilters, rosterRows, unreadByClient } from "./roster";

const client = (id: string, fields: CoachClient = {}): CoachClient => ({ id, name: id, ...fields });

const CLIENTS = [
  client("Vera", { complianceRate: 70 }),
  client("omar", { complianceRate: 69.5, email: "O.Aziz@example.com" }),
  client("Ada", { name: "Ädä", complianceRate: 40, assignmentStatus: "paused" }),
  client("Ben", { complianceRate: null }),
  { id: "u", username: "carla", phone: "0664" },
];
const UNREAD = unreadByClient([
  { id: "1", clientId: "Ben", unreadCount: 2 },
  { id: "2", clientId: "Ben", unreadCount: 1 },
  { id: "3", unreadCount: 5 },
  { id: "4", clientId: "Vera" },
  { id: "5", clientId: "Vera", companyId: "gym", unreadCount: 3 },
]);

test("who needs attention is active and does less than agreed", () => {
  expect(CLIENTS.filter(needsAttention).map(({ id }) => id)).toEqual(["omar"]);
});

test("a filter says how many it shows, and goes when nobody waits or has left", () => {
  const counts = Object.fromEntries(
    offeredFilters(CLIENTS, UNREAD).map(({ value, count }) => [value, count]),
  );
  expect(counts).toEqual({ all: 5, active: 3, attention: 1, paused: 1, unread: 1 });
  expect(UNREAD.get("Ben")).toBe(3);
  const waiting = [client("Zoe", { assignmentStatus: "pending" })];
  expect(offeredFilters(waiting, UNREAD)).toContainEqual({ value: "pending", count: 1 });
});

test.each([
  ["", ["Ben", "u", "omar", "Vera", "Ada"]],
  [" AZIZ ", ["omar"]],
  ["carl", ["u"]],
  ["ada", ["Ada"]],
  ["0664", []],
])("searching for %p finds names and addresses, in the order of the names", (search, ids) => {
  expect(rosterRows(CLIENTS, { chosen: "all", search }, UNREAD).map(({ id }) => id)).toEqual(ids);
});

test.each([
  ["", null, ["Ben", "u", "Vera"]],
  ["a", null, ["u", "omar", "Vera", "Ada"]],
  ["a", "active", ["u", "Vera"]],
  [" ", "paused", ["Ada"]],
] as const)("%p finds anybody, unless a filter was tapped (%p)", (search, chosen, ids) => {
  expect(rosterRows(CLIENTS, { chosen, search }, UNREAD).map(({ id }) => id)).toEqual(ids);
});

test("a filter counts only as long as it is offered: the last who waited may have been accepted", () => {
  const shown = (assignmentStatus: string) =>
    rosterRows(
      [...CLIENTS, client("Zoe", { assignmentStatus })],
      { chosen: "pending", search: "" },
      UNREAD,
    ).map(({ id }) => id);
  expect(shown("pending")).toEqual(["Zoe"]);
  expect(shown("active")).toEqual(["Ben", "u", "Vera", "Zoe"]);
});

test("who has left isn't written to, but read what they wrote", () => {
  const left = ["Ben", "Zoe"].map((id) => client(id, { assignmentStatus: "inactive" }));
  const paused = client("Ada", { assignmentStatus: "paused" });
  expect([...left, paused].map((one) => canBeWrittenTo(one, UNREAD))).toEqual([true, false, true]);
});
