import { fireEvent, render, screen } from "@testing-library/react-native";
import type { TrainingPosterState } from "@/domain/training/training-poster";
import { I18nProvider } from "@/i18n/provider";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { NextWorkoutPoster } from "./NextWorkoutPoster";

let mockOnline = true;
jest.mock("@/hooks/online-status", () => ({ useOnlineStatus: () => mockOnline }));

const start = { routine: null, dayIndex: null, isInProgress: false };
const workout: TrainingPosterState = {
  ...start,
  kind: "workout",
  dayNumber: 2,
  sessionName: "Day 2",
  muscleGroups: ["chest", "back", "waist"],
  fallbackTitle: "Upper body",
  minutes: 40,
  exerciseCount: 1,
  setCount: 3,
};
const done: TrainingPosterState = { ...workout, kind: "done", sessionName: "", todayLog: {} };

function show(poster: TrainingPosterState, hasCoach = false) {
  const pressed: string[] = [];
  const on = (name: string) => () => void pressed.push(name);
  render(
    <I18nProvider>
      <ThemeProvider>
        <NextWorkoutPoster
          poster={poster}
          hasCoach={hasCoach}
          onStartWorkout={on("onStartWorkout")}
          onSwitchProgram={on("onSwitchProgram")}
          onLogActivity={on("onLogActivity")}
          onViewSummary={on("onViewSummary")}
          onTrainAgain={on("onTrainAgain")}
          onBuildWorkout={on("onBuildWorkout")}
          onAskCoach={on("onAskCoach")}
        />
      </ThemeProvider>
    </I18nProvider>,
  );
  const buttons = screen.getAllByRole("button");
  for (const button of buttons) fireEvent.press(button);
  return buttons.map((button, index) => `${button.props.accessibilityLabel}: ${pressed[index]}`);
}

test.each<[string, TrainingPosterState, boolean, string, string[]]>([
  [
    "a workout",
    workout,
    false,
    "Day 2, Chest and Back, 40 minutes, 1 exercise",
    ["Start workout: onStartWorkout", "Edit plan: onSwitchProgram"],
  ],
  [
    "a coach's workout in progress, with details missing",
    { ...workout, muscleGroups: [], minutes: 0, sessionName: "Push", isInProgress: true },
    true,
    "Day 2, Push, Upper body, 1 exercise",
    ["Continue: onStartWorkout", "View plan: onSwitchProgram"],
  ],
  [
    "a completed workout",
    done,
    false,
    "Done · Day 2, Chest & Back",
    ["View summary: onViewSummary", "New workout: onTrainAgain"],
  ],
  [
    "a completed workout, and another in progress",
    { ...done, isInProgress: true },
    false,
    "Done · Day 2, Chest & Back",
    ["View summary: onViewSummary", "Continue: onStartWorkout"],
  ],
  [
    "a rest day",
    { kind: "rest", dayNumber: 3 },
    false,
    "Day 3 · Recovery, Rest day",
    ["Log activity: onLogActivity"],
  ],
  [
    "no plan, with a coach",
    { kind: "noPlan" },
    true,
    "No plan yet",
    ["Build a workout: onBuildWorkout", "Ask my coach: onAskCoach"],
  ],
])("%s: what a screen reader hears, and what each button does", (_, poster, hasCoach, spoken, buttons) => {
  expect(show(poster, hasCoach)).toEqual(buttons);
  expect(screen.getByLabelText(spoken)).toBeTruthy();
  expect(screen.queryByText("Offline")).toBeNull();
});

test("without a connection the poster says so and can still be used", () => {
  mockOnline = false;
  expect(show(workout)).toHaveLength(2);
  expect(screen.getByText("Offline")).toBeTruthy();
});
