import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { queryKeys } from "@/data/server/query-keys";
import type { Routine } from "@/domain/training/records";
import { programRepository } from "@/hooks/training/program-repository";
import { toast } from "@/ui/notices/toast";
import { cursorAboveKeyboard } from "../../../test/cursor-in-sheet";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { NewWorkoutSheet } from "./NewWorkoutSheet";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));
jest.mock("./ExercisePickerSheet", () => ({ ExercisePickerSheet: () => null }));
jest.mock("../library/ExerciseDetailSheet", () => ({ ExerciseDetailSheet: () => null }));
jest.spyOn(toast, "success").mockReturnValue("");
const failure = jest.spyOn(toast, "error").mockReturnValue("");

const DAY: Routine = {
  id: "day",
  name: "Legs",
  programId: "program",
  exercises: [
    {
      id: "row",
      exerciseId: "squat",
      exercise: { id: "squat", name: "Squat" },
      sets: 1,
      reps: 8,
      dayOfWeek: 1,
    },
  ],
};
const read = jest.spyOn(programRepository, "getRoutine");
const saveDetails = jest.spyOn(programRepository, "saveRoutine").mockResolvedValue(DAY);
const saveRows = jest.spyOn(programRepository, "replaceRoutineExercises");

function open() {
  const { client, wrapper: Cache } = withCache();
  client.setQueryData(queryKeys.me, { id: "ann" });
  client.setQueryData(queryKeys.routine("day"), { ...DAY, exercises: [] });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Cache>
      <InApp>{children}</InApp>
    </Cache>
  );
  const calls = { onClose: jest.fn(), onSaved: jest.fn() };
  render(<NewWorkoutSheet open routineId="day" {...calls} />, { wrapper });
  return calls;
}

test("a program's day is refetched before it is edited, and saved without values that weren't planned, also in a retry", async () => {
  read.mockResolvedValue(DAY);
  saveRows.mockRejectedValueOnce(new Error("refused")).mockResolvedValue(DAY);
  const { onSaved, onClose } = open();
  expect(screen.queryByRole("button", { name: "Save" })).toBeNull();
  fireEvent.press(await screen.findByRole("tab", { name: /^Day 2/ }));
  expect(screen.getAllByRole("tab")).toHaveLength(2);
  expect(screen.queryByRole("button", { name: "Add day" })).toBeNull();
  const weight = await screen.findByLabelText("Kg");
  fireEvent.changeText(weight, "1.2.5");
  fireEvent.press(screen.getByRole("button", { name: "Save" }));
  expect(saveDetails).not.toHaveBeenCalled();

  fireEvent.changeText(weight, "62.5");
  fireEvent.press(screen.getByRole("button", { name: "Save" }));
  await waitFor(() => expect(failure).toHaveBeenCalledTimes(1));
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.press(await screen.findByRole("button", { name: "Save" }));
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  expect(onSaved).toHaveBeenCalledTimes(1);
  expect(saveDetails.mock.lastCall?.[1]).toEqual({ name: "Legs" });
  const [row] = saveRows.mock.lastCall?.[1].exercises ?? [];
  expect(row).toMatchObject({
    exerciseId: "squat",
    exercise: { name: "Squat" },
    dayOfWeek: 1,
    notes: { targetWeightKg: 62.5 },
  });
  expect(row).not.toHaveProperty("restSeconds");
});

test("the only tab of a program's day has the day's name, and renaming it renames the day", async () => {
  read.mockResolvedValue({ ...DAY, exercises: [], sessionNames: ["Monday"] });
  saveRows.mockResolvedValue(DAY);
  const { onSaved } = open();
  await screen.findByRole("tab", { name: "Legs" });
  for (const name of ["", "Legs and back"]) {
    fireEvent.press(screen.getByRole("button", { name: /^Rename/ }));
    fireEvent.changeText(await screen.findByLabelText("Day name"), name);
    fireEvent.press(screen.getAllByRole("button", { name: "Save" }).at(-1) as never);
    await screen.findByRole("tab", { name: name || "Legs" });
  }
  fireEvent.press(screen.getAllByRole("button", { name: "Save" })[0] as never);
  await waitFor(() => expect(onSaved).toHaveBeenCalled());
  expect(saveDetails.mock.lastCall?.[1]).toMatchObject({ name: "Legs and back" });
});

test("if the workout can't be loaded, its cached version can't be edited", async () => {
  read.mockRejectedValue(Object.assign(new Error("refused"), { status: 403 }));
  open();
  await screen.findByText("Try again");
  expect(screen.queryByRole("button", { name: "Save" })).toBeNull();
});

test("the field in use isn't covered by the buttons below the exercises", async () => {
  read.mockResolvedValue(DAY);
  open();
  await screen.findByRole("button", { name: "Save" });
  expect(cursorAboveKeyboard(125)).toBe(149);
});
