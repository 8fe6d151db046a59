import type { CoachClient } from "@/domain/staff/records";
import { canOpenChat, needsAttention, offeredFilters, rosterRows, unreadByClient } from "./roster";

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

test("only active clients with a low compliance rate need attention", () => {
  expect(CLIENTS.filter(needsAttention).map(({ id }) => id)).toEqual(["omar"]);
});

test("filters have counts, and those for pending and former clients are hidden while empty", () => {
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
] as const)("searching for %p covers all clients, unless a filter was chosen (%p)", (search, chosen, ids) => {
  expect(rosterRows(CLIENTS, { chosen, search }, UNREAD).map(({ id }) => id)).toEqual(ids);
});

test("the filter for pending clients ends when the last one is accepted", () => {
  const shown = (assignmentStatus: string) =>
    rosterRows(
      [...CLIENTS, client("Zoe", { assignmentStatus })],
      { chosen: "pending", search: "" },
      UNREAD,
    ).map(({ id }) => id);
  expect(shown("pending")).toEqual(["Zoe"]);
  expect(shown("active")).toEqual(["Ben", "u", "Vera", "Zoe"]);
});

test("the chat with a former client can be opened only if there is one", () => {
  const left = ["Ben", "Zoe"].map((id) => client(id, { assignmentStatus: "inactive" }));
  const paused = client("Ada", { assignmentStatus: "paused" });
  expect([...left, paused].map((one) => canOpenChat(one, UNREAD))).toEqual([true, false, true]);
});
