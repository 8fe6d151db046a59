import {
  activeMealPlanFrom,
  areDayFiguresKnown,
  crossedGoals,
  type GoalMacro,
  knownTargetsForDay,
  pastMealPlanFrom,
  targetsForDay,
} from "./day-targets";

const MONDAY = "2026-12-21";
const food = { servingSize: 100, calories: 1, carbs: "0.2" };
const plan = { meals: [{ dayType: "monday", foods: [{ food, quantity: 100, unit: "g" }] }] };
const profile = { data: { targetProteinG: 0, targetCalories: 1900 } };

test("a plan day with any energy gives the targets, zeros included", () => {
  expect(targetsForDay({ plan, profile, isoDate: MONDAY })).toEqual({
    targets: { calories: 1, protein: 0, carbs: 0.2, fat: 0 },
    isFromPlan: true,
  });
  const fromProfile = { targets: { calories: 1900, protein: 165, carbs: 240, fat: 70 }, isFromPlan: false };
  expect(targetsForDay({ plan, profile, isoDate: "2026-12-22" })).toEqual(fromProfile);
  expect(targetsForDay({ plan: null, profile, isoDate: MONDAY })).toEqual(fromProfile);
});

test.each<[string, number[], object]>([
  ["lunch", [1900, 1], { name: "Lunch", mealTiming: "13:00" }],
  ["a snack, as most leave it", [1, 1], { name: "Snack", mealTiming: "16:00" }],
  ["a meal before training", [1, 1], { name: "Pre-workout", mealTiming: "16:00", targetCalories: 150 }],
  ["an Iftar late at night", [1900, 1], { name: "Iftar", mealTiming: "21:00" }],
  ["a Suhoor that joined the day last", [1900, 1], { name: "Suhoor", mealTiming: "22:00" }],
])("with nothing planned for %s, a client's own plan and a coach's lead to %j kcal", (_, calories, empty) => {
  const meals = [...plan.meals, { ...empty, dayType: "monday", foods: [] }];
  const targetOf = (coachId: string) =>
    targetsForDay({ plan: { clientId: "mia", coachId, meals }, profile, isoDate: MONDAY }).targets.calories;
  expect(["mia", "sara"].map(targetOf)).toEqual(calories);
});

test.each<[number, string, object[]]>([
  [1900, "nothing is planned yet", [{ name: "Lunch", targetCalories: 700 }]],
  [
    1200,
    "a meal is still to be filled",
    [
      { ...plan.meals[0], targetCalories: 500 },
      { name: "Lunch", targetCalories: 700 },
    ],
  ],
  [
    1,
    "only a snack is empty",
    [
      { ...plan.meals[0], targetCalories: 500 },
      { name: "Snack", targetCalories: 200 },
    ],
  ],
  [1, "the empty meal has no target", [{ ...plan.meals[0], targetCalories: 500 }, { name: "Lunch" }]],
])("while a coach plans, the target is %s kcal where %s", (calories, _, meals) => {
  const ofCoach = { clientId: "mia", coachId: "sara", meals };
  expect(targetsForDay({ plan: ofCoach, profile, isoDate: MONDAY }).targets.calories).toBe(calories);
});

test("a day gone by keeps the plan of its time", () => {
  const begunOn = (id: string, startDate?: string) => ({ ...plan, id, status: "active", startDate });
  // Moments, as the server stores them: here it is the morning of the 23rd.
  const now = begunOn("now", new Date(2026, 11, 23, 0, 30).toISOString());
  const before = begunOn("before", new Date(2026, 11, 1, 23, 30).toISOString());
  const onDay = (plans: object[], day: string) => pastMealPlanFrom({ data: plans }, `2026-12-${day}`)?.id;
  expect(["22", "23"].map((day) => onDay([now, before], day))).toEqual(["before", "now"]);
  expect(onDay([now, { ...before, meals: [] }, begunOn("always")], "22")).toBe("always");
  expect(onDay([now], "22")).toBe("now");
});

test("a target is known from the plan or the profile, and in whole numbers", () => {
  expect(knownTargetsForDay({ plan, profile: {}, isoDate: MONDAY })).toMatchObject({ calories: 1, carbs: 0 });
  expect(knownTargetsForDay({ plan: null, profile, isoDate: MONDAY })?.calories).toBe(1900);
  expect(knownTargetsForDay({ plan: null, profile: {}, isoDate: MONDAY })).toBeNull();
});

test.each<[boolean, string, string[], object[], object]>([
  [true, "all that they need is read", ["history"], [], {}],
  [true, "food was logged here and only the day's log is unread", ["log", "history"], [{}], profile],
  [false, "nothing was logged here", ["log"], [], profile],
  [false, "there is no target", ["log"], [{}], {}],
  [false, "the target may change yet", ["log", "plans"], [{}], profile],
])("the figures of a day are known (%s) where %s", (isKnown, _, unread, meals, ofClient) => {
  const day = { plan: null, profile: ofClient, isoDate: MONDAY };
  expect(areDayFiguresKnown(unread, meals, day)).toBe(isKnown);
});

test("follows the first active plan that has meals; one that has only just been made waits for its first food", () => {
  const active = { ...plan, status: "active" };
  const justMade = { status: "active", meals: [{ name: "Lunch", foods: [] }] };
  const plans = [{ ...plan, status: "ended" }, { status: "active", meals: [] }, justMade, active];
  expect(activeMealPlanFrom({ data: plans })).toBe(active);
  expect(activeMealPlanFrom([justMade, justMade])).toBe(justMade);
  expect(activeMealPlanFrom(null)).toBeNull();
});

test.each<[string, object, GoalMacro[], GoalMacro[]]>([
  ["reached", { protein: 20, carbs: "60" }, [], ["protein", "carbs"]],
  ["celebrated before", { protein: 20 }, ["protein"], []],
  ["short of it", { protein: 9.9 }, [], []],
  ["reached before, or no goal at all", { fat: 10, calories: 5000 }, [], []],
])("a goal %s", (_, added, celebrated, crossed) => {
  const eaten = { calories: 0, protein: 140, carbs: 140, fat: 0 };
  const targets = { calories: 2000, protein: 150, carbs: 200, fat: 0 };
  expect(crossedGoals({ eaten, targets, added, celebrated: new Set(celebrated) })).toEqual(crossed);
});
