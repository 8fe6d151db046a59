import { ownWorkoutPayload, withNeededDays } from "./own-workout";
import type { Routine } from "./records";
import { routineToTrainingForm, setDaysPerWeekOnForm } from "./training-form";

const DAY: Routine = {
  id: "day",
  programId: "program",
  name: { en: "Legs", de: "Beine" },
  description: " Slowly ",
  durationWeeks: null,
  daysPerWeek: null,
  sessionNames: null,
  isTemplate: false,
  exercises: [
    {
      id: "a",
      exerciseId: "squat",
      restSeconds: null,
      setRows: [
        { weight: null, reps: 12 },
        { weight: 20, reps: 8 },
      ],
    },
    {
      id: "b",
      exerciseId: "lunge",
      restSeconds: 60,
      order: 1,
      notes: "deep",
      setRows: [{ reps: "8-12", rir: "2" }],
    },
  ],
};
const formOf = (language?: string) => routineToTrainingForm(withNeededDays(DAY), language);

test.each(["en", "de", "ar"])("what is opened and saved untouched stays as it was (%s)", (language) => {
  const { details, exercises } = ownWorkoutPayload(formOf(language), DAY);
  const { id: _id, programId: _programId, exercises: _exercises, ...stored } = DAY;
  expect(details).toEqual(stored);
  const [first, second] = exercises;
  expect(first).not.toHaveProperty("restSeconds");
  expect(first?.notes.setTargets).toEqual([
    { weightKg: 0, reps: 12 },
    { weightKg: 20, reps: 8 },
  ]);
  expect(second).toMatchObject({
    restSeconds: 60,
    notes: { text: "deep", setTargets: [{ weightKg: 0, reps: "8-12", rir: "2" }] },
  });
});

test("what was changed is sent, also that it was emptied", () => {
  const form = setDaysPerWeekOnForm(
    { ...formOf(), name: "Arms", description: "", sessionNames: ["Pull"] },
    2,
  );
  expect(ownWorkoutPayload(form, DAY).details).toEqual({
    name: "Arms",
    description: "",
    isTemplate: false,
    durationWeeks: null,
    daysPerWeek: 2,
    sessionNames: ["Pull", ""],
  });
});
