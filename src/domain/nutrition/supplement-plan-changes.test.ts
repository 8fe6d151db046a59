import {
  supplementPlanChanges,
  withSupplementPlanChanges,
  withTemplateChanges,
} from "./supplement-plan-changes";
import type { SupplementPlanEntry } from "./supplement-timings";

const entry = (text: string): SupplementPlanEntry => {
  const [supplementId = "", dosage = "", notes = ""] = text.split(" ");
  return { supplementId, supplement: null, dosage, timing: "anytime", notes };
};
const plan = (text: string) => (text ? text.split(", ").map(entry) : []);
const textOf = (entries: readonly SupplementPlanEntry[]) =>
  entries.map(({ supplementId, dosage, notes }) => `${supplementId} ${dosage} ${notes}`.trim()).join(", ");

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
    when: "another phone writes a note to what was changed here",
    edited: "iron 1, zinc 5",
    later: "iron 1, zinc 2 late",
    shown: "iron 1, zinc 5 late",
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
    later: "whey 25 late, iron 1, zinc 2",
    shown: "whey 30 late, iron 1, zinc 2",
  },
])("keeps both sides' changes when $when", ({ edited, later, shown }) => {
  const changes = supplementPlanChanges(plan("iron 1, zinc 2"), plan(edited));
  expect(textOf(withSupplementPlanChanges(plan(later), changes))).toBe(shown);
});

test("only real differences count as changes, and a blank dose isn't one", () => {
  const saved = plan("iron, zinc 2, whey");
  const edited = [{ ...entry("iron"), dosage: "  " }, entry("zinc 3"), entry("b12")];
  const { put, removed } = supplementPlanChanges(saved, edited);
  expect([textOf(put), removed]).toEqual(["zinc 3, b12", ["whey"]]);
});

test("a blank typed after a stored note stays while the next word is typed", () => {
  const saved = plan("iron 1, zinc 2 late");
  const edited = saved.map((one) => ({ ...one, notes: one.notes && `${one.notes} ` }));
  expect(withSupplementPlanChanges(saved, supplementPlanChanges(saved, edited))).toEqual(edited);
});

test("a template keeps the edited order, followed by entries added elsewhere", () => {
  const changes = supplementPlanChanges(plan("iron, zinc, whey"), plan("zinc, whey, iron"));
  const later = plan("b12, iron, zinc 2, whey");
  expect(textOf(withTemplateChanges(later, changes))).toBe("zinc 2, whey, iron, b12");
});
