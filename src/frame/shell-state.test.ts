import {
  clearedForNotification,
  hasSheetOf,
  onTab,
  SHELL_START,
  type ShellState,
  withChanges,
  withStep,
} from "./shell-state";

const state = (fields: Partial<ShellState>): ShellState => ({ ...SHELL_START, ...fields });

test("a sheet closes with the tab it was opened on; a running workout and a lone dialog stay", () => {
  const profile = withChanges(state({ dialog: "weight", fabOpen: true }), { sheet: "profile" }, "more");
  expect(onTab(profile, "more")).toBe(profile);
  expect(onTab(profile, "day")).toMatchObject({ sheet: null, sheetTab: null, dialog: null, fabOpen: false });

  for (const sheet of ["workoutSession", "workoutRpe", "workoutSummary"] as const)
    expect(onTab(withChanges(SHELL_START, { sheet }, "train"), "day")).toMatchObject({ sheet });
  expect(onTab(state({ dialog: "weight" }), "day").dialog).toBe("weight");
  // Closing a sheet also binds it to the tab, so that the next one isn't taken for an old one.
  expect(withChanges(profile, { sheet: null }, "day").sheetTab).toBe("day");
  expect(withChanges(profile, { fabOpen: false }, "day").sheetTab).toBe("more");
});

test("a tapped notification closes everything but a workout", () => {
  const open = state({ dialog: "logCount", logCountId: "water", fabOpen: true, sheet: "profile" });
  expect(clearedForNotification(open)).toEqual(SHELL_START);
  expect(clearedForNotification({ ...open, sheet: "workoutSession" }).sheet).toBe("workoutSession");
});

test("counts keep one decimal and never fall below zero", () => {
  const water = (from: number, delta: number) =>
    withStep(state({ counts: { water: from, coffee: 2 } }), "water", delta).counts;
  expect(water(0.2, 0.1)).toEqual({ water: 0.3, coffee: 2 });
  expect(water(0.5, -1)).toEqual({ water: 0, coffee: 2 });
});

test("a reopened sheet is told from its earlier opening", () => {
  const first = withChanges(SHELL_START, { sheet: "profile" }, "more");
  const closed = withChanges(first, { sheet: null }, "more");
  const second = withChanges(closed, { sheet: "profile" }, "more");
  expect([first, closed, second].map((now) => hasSheetOf(first, now))).toEqual([true, false, false]);
  expect(hasSheetOf(first, withChanges(first, { dialog: "weight" }, "more"))).toBe(true);
  expect(hasSheetOf(first, onTab(first, "day"))).toBe(false);
});
