import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { readGeneratedWorkout } from "@/domain/training/generated-workout";
import { toast } from "@/ui/notices/toast";
import { InApp } from "../../../test/InApp";
import { GenerateWorkoutSheet } from "./GenerateWorkoutSheet";

const mockGenerate = jest.fn();
jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));
jest.mock("./ExercisePickerSheet", () => ({ ExercisePickerSheet: () => null }));
jest.mock("@/hooks/training/generated-workout", () => ({
  useGenerateWorkout: () => ({ mutateAsync: mockGenerate, isPending: false }),
}));

const press = (name: string) => act(async () => void fireEvent.press(screen.getByRole("button", { name })));
const SQUAT = { id: "squat", name: "Squat" };

test("requests a workout for the chosen muscles and equipment, stays open after a failure, and adds the exercises", async () => {
  jest.spyOn(toast, "error").mockReturnValue("");
  const [onAdd, onClose] = [jest.fn(), jest.fn()];
  render(
    <GenerateWorkoutSheet open onAdd={onAdd} onClose={onClose} defaultBodyPart="chest" existingCount={2} />,
    {
      wrapper: InApp,
    },
  );
  await press("Next");
  await press("Train at home");
  await press("Dumbbell");
  await press("Band");
  mockGenerate.mockRejectedValueOnce(new Error("no"));
  await press("Generate from library");
  expect(toast.error).toHaveBeenCalledTimes(1);
  mockGenerate.mockResolvedValueOnce({ data: { exercises: [SQUAT], setsPerExercise: 4 } });
  await press("Generate from library");
  expect(mockGenerate).toHaveBeenLastCalledWith({
    bodyParts: ["chest"],
    equipment: ["body weight", "dumbbell", "band"],
    atHome: true,
    count: 7,
    setsPerExercise: 3,
  });
  screen.getByText("4 sets");
  await press("Add to Workout");
  expect(onAdd).not.toHaveBeenCalled();
  await press("Keep both");
  expect(onAdd.mock.calls).toEqual([[[SQUAT], { replace: false, sets: 4 }]]);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test.each([[[SQUAT]], [{ data: [SQUAT] }], [{ exercises: [SQUAT] }], [{ data: { exercises: [SQUAT] } }]])(
  "finds the exercises in %j",
  (reply) => {
    expect(readGeneratedWorkout(reply)).toEqual({ exercises: [SQUAT], setsPerExercise: 3, fromCache: false });
  },
);
