import { act, render, waitFor } from "@testing-library/react-native";
import { buildSessionExercises } from "@/domain/training/session";
import { restControls } from "@/hooks/training/rest-timer";
import { I18nProvider } from "@/i18n/provider";
import { LiveWorkoutCard } from "./LiveWorkoutCard";

// A phone that shows such cards, and takes its time.
const mockDone: string[] = [];
const mockCards = new Set<object>();
let mockPress: (target?: string) => void = () => undefined;
const mockStep = async (what: string) => {
  await new Promise((resolve) => setTimeout(resolve, 5));
  mockDone.push(what);
};
const mockCard = (name: string) => {
  const card = {
    update: ({ setLabel }: { setLabel: string }) => mockStep(`${name} ${setLabel}`),
    end: async () => {
      mockCards.delete(card);
      await mockStep(`${name} ends`);
    },
  };
  mockCards.add(card);
  return card;
};
jest.mock("@/platform/live-activity", () => ({
  liveActivityService: () => ({
    start: async ({ setLabel, logoUri }: { setLabel: string; logoUri: string }) => {
      await mockStep(`starts ${setLabel} ${logoUri}`);
      return mockCard("card");
    },
    listed: () => [...mockCards],
    shareLogo: async () => "logo.png",
    onPress: (listener: typeof mockPress) => {
      mockPress = listener;
      return () => undefined;
    },
  }),
}));

const exercises = buildSessionExercises({
  exercises: [{ id: "row", exerciseId: "squat", sets: 2, reps: 8 }],
});
const onToggleSet = jest.fn();
const card = (sets = exercises) => (
  <LiveWorkoutCard
    workoutName="Legs"
    exercises={sets}
    activeExerciseIndex={0}
    startedAt={1}
    onToggleSet={onToggleSet}
    onChangeActiveIndex={jest.fn()}
  />
);

test("the live card is updated in order, reacts to presses at once, and is removed in the end", async () => {
  restControls.end();
  mockCard("left over");
  const view = render(card(), { wrapper: I18nProvider });
  view.rerender(card([...exercises]));
  await waitFor(() => expect(mockDone).toEqual(["left over ends", "starts Set 1 / 2 logo.png"]));
  act(() => {
    mockPress();
    mockPress("done-set");
  });
  expect(onToggleSet.mock.calls).toEqual([["row", 0]]);
  view.unmount();
  await waitFor(() => expect(mockDone.slice(2)).toEqual(["card Set 2 / 2", "card ends"]));
  expect(mockCards.size).toBe(0);
});
