import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { InApp } from "../../../../test/InApp";
import { SessionExerciseCard } from "./SessionExerciseCard";

jest.unmock("@/ui/use-pointer-events-once-seen");
jest.mock("../../library/ExerciseDetailSheet", () => ({ ExerciseDetailSheet: () => null }));
jest.useFakeTimers();

test("an exercise that has just appeared ignores taps, which were meant for the one before", () => {
  const heard: string[] = [];
  const exercise = { key: "squat", exerciseId: "squat", setRows: [{}, {}] };
  render(
    <SessionExerciseCard
      exercise={exercise as never}
      exerciseName="Squat"
      previousSets={[]}
      onChangeSet={jest.fn()}
      onToggleSet={() => heard.push("check")}
      onAddSet={() => heard.push("add")}
      onRemoveSet={() => heard.push("remove")}
    />,
    { wrapper: InApp },
  );
  const tapAll = () => {
    fireEvent.press(screen.getByLabelText("Mark set 1 as done"));
    fireEvent.press(screen.getByText("+ Add set"));
    fireEvent.press(screen.getByLabelText("Remove last set"));
  };
  tapAll();
  expect(heard).toEqual([]);
  act(() => jest.advanceTimersByTime(300));
  tapAll();
  expect(heard).toEqual(["check", "add", "remove"]);
});
