import { DEFAULT_ANSWERS, type OnboardingAnswers } from "./answers";
import {
  firstPageAfterQuestions,
  guestPages,
  isDraftComplete,
  isPageAnswered,
  type OnboardingPageId,
  pageIndexForStep,
  progressPages,
  stepsToSaveAfter,
  visiblePages,
} from "./pages";
import { progressAt } from "./progress";
import { answersForStep, stepsForUser } from "./steps";

const solo = { hasCoach: false, healthAvailable: true };
const coached = { hasCoach: true, healthAvailable: true };
const answers: OnboardingAnswers = { ...DEFAULT_ANSWERS, gender: "other" };
const indexOf = (id: OnboardingPageId, options = solo) =>
  visiblePages(options).findIndex((page) => page.id === id);

test("who sees which pages", () => {
  const ids = (pages: { id: string }[]) => pages.map(({ id }) => id).join(" ");
  const questions = "gender age height weight goal level";
  expect(ids(visiblePages(solo))).toBe(`welcome ${questions} storage notifications health done`);
  expect(ids(visiblePages(coached))).toBe(`welcome ${questions} notifications health done`);
  expect(ids(visiblePages())).toBe(`welcome ${questions} storage notifications done`);
  expect(ids(guestPages(solo))).toBe(`${questions} storage`);
  expect(ids(guestPages(coached))).toBe(questions);
  expect(progressPages(visiblePages(solo))).toHaveLength(9);
  expect([solo, coached].map((user) => firstPageAfterQuestions(visiblePages(user)))).toEqual([8, 7]);
  expect(firstPageAfterQuestions(guestPages(solo))).toBe(0);
});

test.each<[OnboardingPageId, string, string]>([
  ["welcome", "", ""],
  ["gender", "", ""],
  ["height", "", ""],
  ["weight", "basics", "basics"],
  ["goal", "goal", "goal"],
  ["level", "training food coach", "training food coach"],
  ["notifications", "", ""],
  ["done", "", ""],
])("leaving %s sends the steps that are finished", (id, forSolo, forCoached) => {
  const sent = (options: typeof solo) =>
    stepsToSaveAfter(indexOf(id, options), visiblePages(options), options).join(" ");
  expect([sent(solo), sent(coached)]).toEqual([forSolo, forCoached]);
});

test("the last page sends its step too", () => {
  expect(stepsToSaveAfter(6, guestPages(solo), solo)).toEqual(["storage"]);
  expect(stepsToSaveAfter(indexOf("storage"), visiblePages(solo), solo)).toEqual(["storage"]);
});

test.each([
  ["basics", 0],
  ["goal", 5],
  ["training", 6],
  ["storage", 7],
  ["food", 0],
  ["", 0],
  [undefined, 0],
  [null, 0],
])("someone at the step %s goes on at page %i", (step, index) => {
  expect(pageIndexForStep(step, visiblePages(solo))).toBe(index);
});

test("a draft is complete as soon as the gender is known, and no answer has been emptied", () => {
  expect(isDraftComplete(DEFAULT_ANSWERS, solo)).toBe(false);
  expect(isDraftComplete(answers, solo)).toBe(true);
  expect(isDraftComplete(JSON.parse(JSON.stringify({ ...answers, weightKg: "" })), solo)).toBe(false);
});

test("only a coached client has to decide about notifications", () => {
  const [page] = visiblePages(solo).filter(({ id }) => id === "notifications");
  if (!page) throw new Error("no such page");
  expect(isPageAnswered(page, answers, solo)).toBe(true);
  expect(isPageAnswered(page, answers, coached)).toBe(false);
  expect(isPageAnswered(page, { ...answers, notificationsChoice: "denied" }, coached)).toBe(true);
});

test("each step carries its own answers, and none that is missing", () => {
  expect(answersForStep("food", DEFAULT_ANSWERS)).toEqual({
    dietType: "normal",
    allergies: [],
    cuisines: [],
    cookEffort: "simple",
    mealsPerDay: 3,
  });
  expect(answersForStep("basics", DEFAULT_ANSWERS)).toEqual({ ageYears: 25, heightCm: 175, weightKg: 75 });
  expect(answersForStep("toString", answers)).toEqual({});
  const sent = stepsForUser().flatMap((step) =>
    Object.keys(answersForStep(step, { ...answers, healthChoice: "granted" })),
  );
  expect(sent).not.toContain("healthChoice");
});

test.each([
  ["a guest", guestPages(solo), true, "20 32 43 55 67 78 90", "1 2 3 4 5 6 7", 7],
  ["a client", visiblePages(solo), false, "20 28 36 44 52 60 68 76 84 92 100", "1 1 2 3 4 5 6 7 8 9 9", 9],
  [
    "a coached client",
    visiblePages(coached),
    false,
    "20 29 38 47 56 64 73 82 91 100",
    "1 1 2 3 4 5 6 7 8 8",
    8,
  ],
])("the progress of %s", (_who, pages, isGuest, percents, places, total) => {
  const way = pages.map((_, index) => progressAt(index, pages, isGuest));
  expect(way.map(({ percent }) => percent).join(" ")).toBe(percents);
  expect(way.map(({ current }) => current).join(" ")).toBe(places);
  expect(way[0]?.total).toBe(total);
});
