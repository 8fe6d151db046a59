import { supplementPlanChanges, withSupplementPlanChanges } from "./supplement-plan-changes";
import type { SupplementPlanEntry } from "./supplement-timings";

const entry = (text: string): SupplementPlanEntry => {
  const [supplementId = "", dosage = ""] = text.split(" ");
  return { supplementId, supplement: null, dosage, timing: "anytime", notes: "" };
};
const plan = (text: string) => (text ? text.split(", ").map(entry) : []);
const textOf = (entries: readonly SupplementPlanEntry[]) =>
  entries.map(({ supplementId, dosage }) => `${supplementId} ${dosage}`.trim()).join(", ");

test.each([
  {
    when: "another phone adds",
    edited: "iron 1, zinc 5",
    later: "iron 1, zinc 2, whey 30",
    shown: "iron 1, zinc 5, whey 30",
  },
  {
    when: "another phone changes another dose",
    edited: "iron 1, zinc 5",
    later: "iron 9, zinc 2",
    shown: "iron 9, zinc 5",
  },
  {
    when: "another phone removes what was changed here",
    edited: "iron 1, zinc 5",
    later: "iron 1",
    shown: "iron 1, zinc 5",
  },
  { when: "both remove", edited: "iron 1", later: "iron 1", shown: "iron 1" },
  {
    when: "both add the same",
    edited: "iron 1, zinc 2, whey 30",
    later: "whey 25, iron 1, zinc 2",
    shown: "whey 30, iron 1, zinc 2",
  },
])("keeps both sides' changes when $when", ({ edited, later, shown }) => {
  const changes = supplementPlanChanges(plan("iron 1, zinc 2"), plan(edited));
  expect(textOf(withSupplementPlanChanges(plan(later), changes))).toBe(shown);
});

test("only what differs is a change: a dose of blanks is none", () => {
  const saved = plan("iron, zinc 2, whey");
  const edited = [{ ...entry("iron"), dosage: "  " }, entry("zinc 3"), entry("b12")];
  const { put, removed } = supplementPlanChanges(saved, edited);
  expect([textOf(put), removed]).toEqual(["zinc 3, b12", ["whey"]]);
});
