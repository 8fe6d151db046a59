import {
  addDayWithExercises,
  createProgramFromTemplate,
  createProgramWithDay,
  nextDayName,
  nextProgramNumber,
  type ProgramStore,
  resolveExercisesByName,
} from "./program-making";
import { bestTemplateFor } from "./program-templates";
import type { Exercise } from "./records";

/** Keeps days like the real one: those of a deleted program stay as single workouts. */
function fakeStore({ failAt = "" } = {}) {
  const workouts = new Map<string, string[]>();
  const programs = new Set<string>();
  let made = 0;
  const step = (name: string) => {
    if (name === failAt) throw new Error(`${name} failed`);
  };
  const repository: ProgramStore = {
    async createProgram() {
      programs.add("program");
      return { data: { id: "program" } };
    },
    async addRoutineToProgram(_, { name }) {
      made += 1;
      step(`day ${made}`);
      workouts.set(`day-${made}`, []);
      return { id: `day-${made}`, name };
    },
    async addExercisesToRoutine(id, { exerciseIds }) {
      step(`exercises of ${id}`);
      workouts.set(id, exerciseIds);
    },
    async deleteProgram(id) {
      programs.delete(id);
      throw new Error("The answer was lost");
    },
    async deleteRoutine(id) {
      workouts.delete(id);
    },
  };
  return { repository, workouts, programs };
}

const library: Exercise[] = [
  { id: "1", name: { en: "Push-Up", de: "Liegestütz" } },
  { id: "2", name: "plank" },
  { id: "3", name: "plank jack" },
];
const searchExercises = async (name: string) => ({
  data: library.filter((exercise) => JSON.stringify(exercise.name).toLowerCase().includes(name)),
});
const template = {
  id: "t",
  focus: [],
  equipment: [],
  days: [["push-up"], ["unknown"], ["plank", "push-up", "plank"]],
};
const fromTemplate = (repository: ProgramStore) =>
  createProgramFromTemplate({
    repository,
    template,
    programTitle: "Mine",
    dayLabel: (day) => `Day ${day}`,
    searchExercises,
  });

test("a template becomes a program of the exercises that the library knows", async () => {
  const { repository, workouts } = fakeStore();
  const { routines } = await fromTemplate(repository);
  expect(routines.map(({ name }) => name)).toEqual(["Day 1", "Day 2"]);
  expect([...workouts.values()]).toEqual([["1"], ["2", "1"]]);
});

test("a template without any known exercise creates nothing", async () => {
  const { repository, programs } = fakeStore();
  const unknown = { ...template, days: [["unknown"]] };
  const making = createProgramFromTemplate({
    repository,
    template: unknown,
    programTitle: "Mine",
    dayLabel: String,
    searchExercises,
  });
  await expect(making).rejects.toThrow("None of this template’s exercises");
  expect(programs.size).toBe(0);
});

test.each(["day 2", "exercises of day-2", "exercises of day-1"])(
  "a program that fails at %s is rolled back, and the first error is thrown",
  async (failAt) => {
    const { repository, workouts, programs } = fakeStore({ failAt });
    await expect(fromTemplate(repository)).rejects.toThrow(`${failAt} failed`);
    expect([workouts.size, programs.size]).toEqual([0, 0]);
  },
);

test("the rollback deletes the program even if the store can't delete days", async () => {
  const { repository, programs } = fakeStore({ failAt: "exercises of day-1" });
  const making = createProgramWithDay({
    repository: { ...repository, deleteRoutine: undefined },
    programTitle: "Mine",
    dayName: "Day 1",
    exercises: ["1"],
  });
  await expect(making).rejects.toThrow("exercises of day-1 failed");
  expect(programs.size).toBe(0);
});

test("a retry fills the day that the first try has created", async () => {
  const { repository, workouts } = fakeStore({ failAt: "exercises of day-1" });
  let createdDay: Parameters<typeof addDayWithExercises>[0]["createdDay"];
  const day = { programId: "program", dayName: "Legs", exercises: [{ id: "1" }, "2", null] };
  const firstTry = addDayWithExercises({
    ...day,
    repository,
    onDayCreated: (made) => {
      createdDay = made;
    },
  });
  await expect(firstTry).rejects.toThrow("failed");

  const working = {
    ...repository,
    addExercisesToRoutine: async (id: string, body: { exerciseIds: string[] }) =>
      workouts.set(id, body.exerciseIds),
  };
  await addDayWithExercises({ ...day, repository: working, createdDay });
  expect([...workouts]).toEqual([["day-1", ["1", "2"]]]);
});

test("exercises are found by their exact English name, once each", async () => {
  const names = ["plank", "push-up", "plank", "liegestütz"];
  expect((await resolveExercisesByName(names, searchExercises)).map(({ id }) => id)).toEqual(["2", "1"]);
  expect(await resolveExercisesByName(["plank"], async () => ({ data: null }))).toEqual([]);
});

test.each([
  [[], 1],
  [["My Program #1", "My Program #3"], 2],
  [["My Program #1", "My Program #3", "Legs #2 ", "#4 Arms", "Back"], 4],
])("the programs %j leave the number %d free", (titles, expected) => {
  expect(nextProgramNumber(titles.map((title) => ({ title })))).toBe(expected);
});

test("a new day gets the first free name", () => {
  const label = (day: number) => `Day ${day}`;
  const named = (...days: number[]) => days.map((day) => ({ name: label(day) }));
  expect([nextDayName(named(1, 2, 4), label), nextDayName(named(1, 2, 3), label)]).toEqual([
    "Day 5",
    "Day 4",
  ]);
});

test.each([
  [{}, "fullBody"],
  [{ equipment: ["Dumbbell "] }, "dumbbellFullBody"],
  [{ equipment: ["body weight"] }, "homeFullBody"],
  [{ equipment: ["barbell", "dumbbell", "cable", "leverage machine"] }, "pushPullLegs"],
  [{ bodyParts: ["chest", "upper arms"] }, "chestTriceps"],
  [{ bodyParts: ["upper legs", "lower legs", "waist"], equipment: ["dumbbell"] }, "dumbbellLegs"],
])("the template for %j is %s", (wish, id) => {
  expect(bestTemplateFor(wish).id).toBe(id);
});
