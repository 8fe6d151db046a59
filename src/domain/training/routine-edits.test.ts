import {
  descriptionPatch,
  flushPatch,
  pickerPayload,
  shouldAdoptServerValues,
  titlePatch,
  toggleExpandAll,
  toggleExpanded,
} from "./routine-edits";

const squat = { id: "squat" };

test("what was picked is added, or takes another's place", () => {
  expect(pickerPayload({ picker: { mode: "add" }, picked: ["press", squat] })).toEqual({
    mode: "add",
    body: { exerciseIds: ["press", "squat"], exercises: [squat] },
  });
  const picker = { mode: "replace", rowId: "row" } as const;
  expect(pickerPayload({ picker, picked: [squat, "press"] })).toEqual({
    mode: "replace",
    rowId: "row",
    body: { exerciseId: "squat", exercise: squat },
  });
  expect(pickerPayload({ picker, picked: "press" }).body).toEqual({ exerciseId: "press" });
});

test("a name can't be emptied, a description can", () => {
  expect([titlePatch(" Legs "), titlePatch("  "), titlePatch(null)]).toEqual([{ name: "Legs" }, null, null]);
  expect([descriptionPatch(" slow "), descriptionPatch(null)]).toEqual([
    { description: " slow " },
    { description: "" },
  ]);
  expect(flushPatch({ title: " ", description: "" })).toEqual({ description: "" });
  expect(flushPatch({ title: "Arms", description: null })).toEqual({ name: "Arms" });
  expect(flushPatch({ title: null, description: null })).toBeNull();
  expect(
    [
      [null, "a"],
      ["a", "a"],
      ["a", "b"],
      ["a", null],
    ].map(([old, next]) => shouldAdoptServerValues(old, next)),
  ).toEqual([true, false, true, false]);
});

test("rows unfold one by one or all at once", () => {
  expect([toggleExpanded(["a"], "b"), toggleExpanded(["a", "b"], "a")]).toEqual([["a", "b"], ["b"]]);
  const all = (...expandedIds: string[]) => toggleExpandAll(expandedIds, [{ id: "a" }, { id: "b" }]);
  expect([all("a"), all("b", "a"), all("c", "d")]).toEqual([["a", "b"], [], []]);
});
