import { fireEvent, render, screen } from "@testing-library/react-native";
import { useTrainingPlanForm } from "@/hooks/training/training-plan-form";
import { InApp } from "../../../test/InApp";
import { TrainingPlanForm, type TrainingPlanFormProps } from "./TrainingPlanForm";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));
jest.mock("../library/ExerciseDetailSheet", () => ({ ExerciseDetailSheet: () => null }));

function Edited(props: Partial<TrainingPlanFormProps>) {
  const plan = useTrainingPlanForm({ open: true });
  return (
    <TrainingPlanForm
      form={plan.form}
      activeDay={plan.activeDay}
      activeRows={plan.activeRows}
      onActiveDayChange={plan.setActiveDay}
      onUpdateMeta={plan.updateMeta}
      onRenameDay={plan.renameDay}
      onAddDay={plan.addDay}
      onRemoveDay={plan.removeDay}
      onUpdateRow={plan.updateRow}
      onRemoveRow={plan.removeRow}
      onAddSet={plan.addSet}
      onUpdateSet={plan.updateSet}
      onRemoveSet={plan.removeSet}
      onAddExercise={() => plan.addExercises({ id: "squat", name: "Squat" })}
      {...props}
    />
  );
}
const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));

test("on a single page, exercises and sets are added to the active day only", () => {
  const onFinish = jest.fn();
  render(<Edited layout="single" stepped hideMeta onFinish={onFinish} />, { wrapper: InApp });
  press("Add exercise");
  press("Add set");
  expect(screen.getAllByLabelText("Kg")).toHaveLength(2);
  expect(screen.getAllByRole("button", { name: "Add exercise" })).toHaveLength(1);
  press("Save");
  expect(onFinish).toHaveBeenCalledTimes(1);
  fireEvent.press(screen.getByRole("tab", { name: "Day 2" }));
  screen.getByText(/^No exercises on this day yet/);
});

test("in steps a missing name blocks the next one, with an error once its field has lost the focus", () => {
  render(<Edited stepped />, { wrapper: InApp });
  const name = screen.getByLabelText("Program name");
  fireEvent.changeText(name, "  ");
  expect(screen.queryByText("Program name is required")).toBeNull();
  fireEvent(name, "blur");
  screen.getByText("Program name is required");
  expect(screen.getByRole("button", { name: "Next" })).toBeDisabled();
  fireEvent.changeText(name, "Strength");
  expect(screen.queryByText("Program name is required")).toBeNull();
  expect(screen.getByRole("button", { name: "Next" })).toBeEnabled();
});
