import type { UserRole } from "../records";
import { canReadProgram, isAssignedTo, programReadWhere, programShareState } from "./program-sharing";
import type { Program } from "./records";

const program = (visibility: string, status?: string, createdById = "ann"): Program => ({
  visibility,
  status,
  createdById,
});

test.each([
  [program("private", "published"), "private"],
  [program("public", "published"), "published"],
  [program("public", "pending_review"), "pending"],
  [program("public", "draft"), "pending"],
  [program("public"), "pending"],
  [program("public", "rejected"), "rejected"],
  [program("public", "pending_review", "ben"), "published"],
  [program("public", "rejected", "ben"), "published"],
  [null, "private"],
])("Ann sees %j as %s", (seen, expected) => {
  expect(programShareState(seen, "ann")).toBe(expected);
});

test.each<[string, Program | null, { id?: string; role?: UserRole } | null, boolean]>([
  ["the owner", program("private"), { id: "ann" }, true],
  ["a stranger", program("private", "published"), { id: "ben" }, false],
  ["a stranger, while it is reviewed", program("public", "pending_review"), { id: "ben" }, false],
  ["everyone, once it is published", program("public", "published"), null, true],
  ["nobody in particular", { visibility: "private" }, {}, false],
  ["its client", { ...program("private"), routines: [{ assignedToId: "ben" }] }, { id: "ben" }, true],
  ["a superadmin", program("private"), { id: "root", role: "superadmin" }, true],
  ["a superadmin, of nothing", null, { id: "root", role: "superadmin" }, false],
])("a program is read by %s", (_, read, user, expected) => {
  expect(canReadProgram(read, user)).toBe(expected);
});

test("a filter over programs says the same", () => {
  expect(programReadWhere({ id: "root", role: "superadmin" })).toEqual({});
  expect(programReadWhere({ id: "ben" }).OR).toHaveLength(3);
  expect(programReadWhere(null).OR?.[0]).toEqual({ createdById: "" });
  expect(isAssignedTo({ routines: {} as Program["routines"] }, "ben")).toBe(false);
});
