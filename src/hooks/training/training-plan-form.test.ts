import { act, renderHook } from "@testing-library/react-native";
import type { Routine } from "@/domain/training/records";
import { type TrainingPlanFormInput, useTrainingPlanForm } from "./training-plan-form";

const routine = (fields: Routine = {}): Routine => ({
  id: "r1",
  name: "Legs",
  daysPerWeek: 5,
  updatedAt: "1",
  exercises: [0, 0, 1, 4].map((dayOfWeek, order) => ({
    id: `row-${order}`,
    exerciseId: "x",
    dayOfWeek,
    order,
  })),
  ...fields,
});

const openForm = (input: Partial<TrainingPlanFormInput> = {}) => {
  const { result, rerender } = renderHook((props: TrainingPlanFormInput) => useTrainingPlanForm(props), {
    initialProps: { open: true, routineId: "r1", routine: routine(), ...input },
  });
  const show = (next: Partial<TrainingPlanFormInput>) =>
    rerender({ open: true, routineId: "r1", routine: routine(), ...next });
  return { result, show };
};

test("a refetched routine replaces the form until it is edited, and again after saving", () => {
  const { result, show } = openForm();
  show({ routine: routine({ name: "Squats" }) });
  expect(result.current.form.name).toBe("Squats");
  act(() => result.current.updateMeta("name", "My legs"));
  show({ routine: routine({ name: "Legs", updatedAt: "2" }) });
  expect(result.current.form.name).toBe("My legs");
  act(() => result.current.markSaved());
  expect(result.current.form.name).toBe("My legs");
  show({ routine: routine({ name: "My legs!", updatedAt: "3" }) });
  expect(result.current.form.name).toBe("My legs!");

  act(() => result.current.updateMeta("name", "Left behind"));
  show({ open: false });
  expect(result.current.form.name).toBe("Left behind");
  show({});
  expect(result.current.form.name).toBe("Legs");
});

test("the form can't be saved until the selected routine has loaded", () => {
  const { result, show } = openForm();
  expect(result.current.canSave).toBe(true);
  show({ routineId: "r2", routine: null });
  act(() => result.current.removeRow("row-0"));
  expect(result.current.canSave).toBe(false);
  show({ routineId: "r2", routine: routine({ id: "r2", name: "Arms" }) });
  expect(result.current).toMatchObject({ canSave: true, form: { id: "r2", name: "Arms" }, exerciseCount: 2 });
  show({ routineId: null, routine: null });
  expect(result.current).toMatchObject({
    canSave: false,
    isEdit: false,
    form: { id: null, name: "", exercises: [] },
  });
});

test("the active day follows the days there are", () => {
  const { result } = openForm();
  act(() => result.current.setActiveDay(4));
  expect(result.current).toMatchObject({ activeDay: 4, exerciseCount: 1, setCount: 1 });
  act(() => result.current.updateMeta("daysPerWeek", "3"));
  expect([result.current.activeDay, result.current.form.exercises.length]).toEqual([2, 3]);
  act(() => {
    result.current.addDay();
    result.current.renameDay(3, "Back");
  });
  expect([result.current.activeDay, result.current.form.sessionNames]).toEqual([3, ["", "", "", "Back"]]);
  act(() => result.current.addExercises([{ id: "row", name: { en: "Row" } }]));
  act(() => result.current.removeDay(0));
  expect([result.current.activeDay, result.current.days.map(({ rows }) => rows.length)]).toEqual([
    0,
    [1, 0, 1, 0, 0, 0, 0],
  ]);
});
