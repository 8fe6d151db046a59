import { flattenBlocks, groupRowsIntoBlocks, orderRowsWithSupersets } from "./superset-blocks";
import {
  isLinkedToNext,
  moveItem,
  nextSupersetAction,
  supersetLettersOf,
  supersetLinkPlan,
} from "./superset-links";

/** "a:g b" is a row "a" in the group "g", followed by a row "b" without one. */
const rowsOf = (text: string) =>
  text.split(" ").map((row, order) => {
    const [id, supersetGroupId = null] = row.split(":");
    return { id, supersetGroupId, order };
  });

test("a superset is one block at the place of its first row", () => {
  const rows = rowsOf("a:g b c:g d:alone e");
  const blocks = groupRowsIntoBlocks([...rows].reverse());
  expect(
    blocks.map((block) => (block.type === "superset" ? block.rows.map(({ id }) => id) : block.row.id)),
  ).toEqual([["a", "c"], "b", "d", "e"]);
  expect(flattenBlocks(blocks)).toEqual(orderRowsWithSupersets(rows));
  expect(orderRowsWithSupersets([{ id: "x" }, { id: "y" }]).map(({ id }) => id)).toEqual(["x", "y"]);
});

test("letters count neighbours that belong together, not groups", () => {
  const rows = rowsOf("a:g b:g c d:h e:h f:g");
  expect(supersetLettersOf(rows)).toEqual(["A", "A", undefined, "B", "B", undefined]);
  expect(rows.map((_, index) => isLinkedToNext(rows, index))).toEqual([
    true,
    false,
    false,
    true,
    false,
    false,
  ]);
  expect(supersetLettersOf(rowsOf("a:g b:g c:h d:h"))).toEqual(["A", "A", "B", "B"]);
});

test.each([
  ["two single rows", "a b", 0, ["group a b"]],
  ["a row with the superset before it", "a:g b:g c", 1, ["g c"]],
  ["a row with the superset after it", "a b:g c:g", 0, ["g a"]],
  ["two supersets: the second loses a row", "a:g b:g c:h d:h", 1, ["g c"]],
  ["cut: in the middle of four", "a:g b:g c:g d:g e", 1, ["ungroup c d", "group c d"]],
  ["cut: after the first of three", "a:g b:g c:g", 0, ["ungroup b c", "group b c", "ungroup a"]],
  ["cut: before the last of three", "a:g b:g c:g", 1, ["ungroup c"]],
  ["cut: a pair", "a:g b:g", 0, ["ungroup b", "ungroup a"]],
  ["nothing after the last row", "a b", 1, []],
])("linking %s", (_, rows, index, expected) => {
  const steps = supersetLinkPlan(rowsOf(rows), index).map(({ routineExerciseIds, groupId, ungroup }) =>
    [ungroup ? "ungroup" : (groupId ?? "group"), ...routineExerciseIds].join(" "),
  );
  expect(steps).toEqual(expected);
});

test("the first row tapped waits for its partner", () => {
  expect(nextSupersetAction({ rowId: "a" })).toEqual({ type: "seed", seed: "a" });
  expect(nextSupersetAction({ seed: "a", rowId: "a" })).toEqual({ type: "clearSeed" });
  expect(nextSupersetAction({ seed: "a", rowId: "b" })).toEqual({
    type: "group",
    routineExerciseIds: ["a", "b"],
  });
  expect(nextSupersetAction({ seed: "a", rowId: "b", alreadyGrouped: true })).toEqual({
    type: "ungroup",
    routineExerciseIds: ["b"],
  });
});

test.each([
  [0, 2, "bca"],
  [2, 0, "cab"],
  [1, 1, "abc"],
])("the item at %d moves to %d", (from, to, expected) => {
  expect(moveItem([..."abc"], from, to).join("")).toBe(expected);
});
