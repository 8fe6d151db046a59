import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import {
  clearOnboardingDraft,
  readOnboardingDraft,
  writeOnboardingDraft,
} from "@/data/device/onboarding-draft";
import { isLocalStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { onboarding } from "@/data/server/endpoints/onboarding";
import { platform } from "@/data/server/endpoints/platform";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import { DEFAULT_ANSWERS } from "@/domain/onboarding/answers";
import type { CurrentUser } from "@/domain/records";
import { I18nProvider } from "@/i18n/provider";
import { isDatabasePersistent } from "@/platform/storage/database";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { withCache } from "../../test/with-cache";
import { OnboardingFlow } from "./OnboardingFlow";
import type { WizardProps } from "./use-wizard";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));
jest.mock("@/platform/storage/database", () => ({
  ...jest.requireActual("@/platform/storage/database"),
  isDatabasePersistent: jest.fn(async () => true),
}));

const ANSWERED = { ...DEFAULT_ANSWERS, gender: "female" } as const;
const NEW: CurrentUser = { id: "u1", role: "client", name: "Emma Novak" };

const save = jest.spyOn(onboarding, "saveStep");
const status = jest.spyOn(onboarding, "status");
const profile = jest.spyOn(nutrition, "profile");
const sent = () => save.mock.calls.map(([{ step }]) => step).join(" ");

const show = async (props: WizardProps) => {
  const { client, wrapper: Cache } = withCache();
  client.setQueryDefaults(queryKeys.me, { staleTime: Number.POSITIVE_INFINITY });
  if (props.me) client.setQueryData(queryKeys.me, props.me);
  const view = render(
    <Cache>
      <I18nProvider>
        <ThemeProvider>
          <OnboardingFlow {...props} />
        </ThemeProvider>
      </I18nProvider>
    </Cache>,
  );
  // The account's known answers are fetched first.
  await waitFor(() => expect(screen.queryByText("KORVANE")).toBeNull());
  return view;
};
const press = async (label: string) => {
  await act(async () => void fireEvent.press(screen.getAllByText(label).at(-1)!));
};

beforeEach(() => {
  save.mockReset().mockResolvedValue({ data: { onboardingCompleted: false } });
  status.mockReset().mockResolvedValue({ data: {} });
  profile.mockReset().mockResolvedValue({ data: {} });
  clearOnboardingDraft();
  rememberStorageMode("server");
});

test("a guest's answers and place survive a restart, and lead to the registration", async () => {
  const onQuestionsDone = jest.fn();
  const first = await show({ guest: true });
  expect(readOnboardingDraft()).not.toBeNull();
  await press("Continue");
  expect(screen.getByText("What is your gender?")).toBeOnTheScreen();
  await press("Female");
  await press("Continue");
  first.unmount();

  await show({ guest: true, onQuestionsDone });
  expect(screen.getByText("How old are you?")).toBeOnTheScreen();
  for (let page = 0; page < 6; page++) await press("Continue");
  expect(onQuestionsDone).toHaveBeenCalledWith(ANSWERED);
  expect(save).not.toHaveBeenCalled();
});

test.each([
  [12, "Where do we keep your data?"],
  [-3, "What is your gender?"],
])("a draft left at page %i opens within the questions", async (pageIndex, title) => {
  writeOnboardingDraft({ answers: {}, pageIndex });
  await show({ guest: true });
  expect(screen.getByText(title)).toBeOnTheScreen();
});

test("a guest whose browser can't keep data learns so at the choice, and can choose the cloud", async () => {
  jest.mocked(isDatabasePersistent).mockResolvedValueOnce(false);
  writeOnboardingDraft({ answers: ANSWERED, pageIndex: 6 });
  const onQuestionsDone = jest.fn();
  await show({ guest: true, onQuestionsDone });
  await press("This device only");
  await press("Continue");
  expect(screen.getByText(/^This browser window can’t keep your data/)).toBeOnTheScreen();
  expect(onQuestionsDone).not.toHaveBeenCalled();
  await press("Cloud");
  await press("Continue");
  expect(onQuestionsDone).toHaveBeenCalledWith(ANSWERED);
});

test("a complete draft is sent at once, and its storage mode applies from then on", async () => {
  writeOnboardingDraft({ answers: { ...ANSWERED, dataStorageMode: "local" }, pageIndex: 6 });
  await show({ me: NEW });
  await waitFor(() => expect(screen.getByText("Keep your momentum.")).toBeOnTheScreen());
  expect(sent()).toBe("basics goal training food coach storage");
  expect([isLocalStorageMode(), readOnboardingDraft()]).toEqual([true, null]);
});

test("a draft that can't be sent is kept, and the questions show the error", async () => {
  writeOnboardingDraft({ answers: ANSWERED, pageIndex: 6 });
  save.mockRejectedValue(new Error("The server rests."));
  await show({ me: NEW });
  await waitFor(() => expect(screen.getByText("The server rests.")).toBeOnTheScreen());
  expect(screen.getByText("What is your gender?")).toBeOnTheScreen();
  expect(readOnboardingDraft()?.answers.gender).toBe("female");
});

test("answers given before the sign-in replace the account's older ones", async () => {
  status.mockResolvedValue({ data: { answers: { gender: "male", weightKg: 90 } } });
  writeOnboardingDraft({ answers: { ...ANSWERED, weightKg: 80 }, pageIndex: 6 });
  await show({ me: { ...NEW, onboardingStep: "goal" } });
  await waitFor(() => expect(screen.getByText("Keep your momentum.")).toBeOnTheScreen());
  const basics = { gender: "female", ageYears: 25, heightCm: 175, weightKg: 80 };
  expect(save.mock.calls[0]?.[0]).toEqual({ step: "basics", answers: basics });
});

const WRITTEN_DOWN = {
  gender: "female",
  ageYears: "52",
  heightCm: 163,
  weightKg: 92.4,
  goal: "weightLoss",
  activityLevel: "expert",
};

test.each([
  ["a new phone", null],
  [
    "a phone with somebody else's answers",
    { answers: { ...ANSWERED, gender: "male" }, pageIndex: 6 } as const,
  ],
])("on %s the questions begin with what the gym has entered, and save that", async (_where, draft) => {
  if (draft) writeOnboardingDraft(draft);
  profile.mockResolvedValue({ data: WRITTEN_DOWN });
  await show({ me: { ...NEW, hasCoach: true } });
  expect(save).not.toHaveBeenCalled();
  await press("Continue");
  expect(screen.getByRole("radio", { name: "Female" })).toBeChecked();
  await press("Continue");
  for (const figure of ["52 years", "163 cm", "92.4 kg"]) {
    expect(screen.getByRole("adjustable")).toHaveAccessibilityValue({ text: figure });
    await press("Continue");
  }
  expect(screen.getByRole("radio", { name: /Lose weight/ })).toBeChecked();
  await press("Continue");
  expect(screen.getByRole("radio", { name: /Advanced/ })).toBeChecked();
  expect(save.mock.calls.map(([{ answers }]) => answers)).toEqual([
    { gender: "female", ageYears: 52, heightCm: 163, weightKg: 92.4 },
    { goal: "weightLoss" },
  ]);
});

test("values that the account knows aren't replaced by a draft or by defaults", async () => {
  profile.mockResolvedValue({ data: { weightKg: 55, goal: "sportActive" } });
  writeOnboardingDraft({ answers: ANSWERED, pageIndex: 6 });
  await show({ me: NEW });
  for (const label of ["Continue", "Female"]) await press(label);
  for (let page = 0; page < 4; page++) await press("Continue");
  expect(screen.getByRole("radio", { name: "Sport / active" })).toBeChecked();
  expect(save.mock.lastCall?.[0].answers).toMatchObject({ ageYears: 25, weightKg: 55 });
});

test("an import that was interrupted after the first step continues, as the account has the same body data", async () => {
  profile.mockResolvedValue({ data: { gender: "female", ageYears: 25, heightCm: 175, weightKg: "75.0" } });
  writeOnboardingDraft({ answers: { ...ANSWERED, goal: "muscleGain" }, pageIndex: 6 });
  await show({ me: { ...NEW, onboardingStep: "goal" } });
  expect(screen.getByText("Keep your momentum.")).toBeOnTheScreen();
  expect(save.mock.calls[1]?.[0].answers).toEqual({ goal: "muscleGain" });
});

test("if the account's values can't be loaded, the questions begin with the defaults", async () => {
  profile.mockRejectedValue(new Error("unreachable"));
  await show({ me: NEW });
  for (const label of ["Continue", "Female", "Continue"]) await press(label);
  expect(screen.getByRole("adjustable")).toHaveAccessibilityValue({ text: "25 years" });
});

test("an unfinished draft isn't imported: the questions are asked again, with its answers", async () => {
  writeOnboardingDraft({ answers: ANSWERED, pageIndex: 1 });
  await show({ me: NEW });
  await press("Continue");
  expect(screen.getByRole("radio", { name: "Female" })).toBeChecked();
  expect(save).not.toHaveBeenCalled();

  for (let page = 0; page < 7; page++) await press("Continue");
  expect(screen.getByText("Keep your momentum.")).toBeOnTheScreen();
  expect(readOnboardingDraft()).toBeNull();
});

test("a failed save keeps its page open, and a retry sends all steps again", async () => {
  await show({ me: { ...NEW, onboardingStep: "training" } });
  await waitFor(() => expect(status).toHaveBeenCalled());
  save
    .mockResolvedValueOnce({ data: {} })
    .mockRejectedValueOnce(new Error("API PATCH /onboarding failed (500)"));
  await press("Continue");
  expect(screen.getByText("Could not save that answer. Try again.")).toBeOnTheScreen();
  await press("Continue");
  expect(sent()).toBe("training food training food coach");
  expect(screen.getByText("Where do we keep your data?")).toBeOnTheScreen();
});

test("a client who waits for a coach's approval has no choice of storage, and completion ends the sending", async () => {
  save.mockResolvedValue({ data: { onboardingCompleted: true } });
  await show({ me: { ...NEW, awaitingCoachApproval: true, onboardingStep: "training" } });
  await press("Continue");
  expect(sent()).toBe("training");
  expect(screen.getByText("Keep your momentum.")).toBeOnTheScreen();
  expect(screen.queryByText("Not now")).toBeNull();
});

test("going back over earlier answers doesn't replace them with defaults", async () => {
  status.mockRejectedValue(new Error("unreachable"));
  await show({ me: { ...NEW, onboardingStep: "goal" } });
  await act(async () => void fireEvent.press(screen.getByLabelText("Previous")));
  expect(screen.getByText("What do you weigh?")).toBeOnTheScreen();
  await act(async () => void fireEvent.press(screen.getByText("76", { includeHiddenElements: true })));
  await press("Continue");
  expect(save.mock.lastCall?.[0]).toEqual({ step: "basics", answers: { weightKg: 76 } });
});

/** The scroll position at which a weight is in the wheel's band. */
const at = (weight: number) => ({ nativeEvent: { contentOffset: { x: 0, y: (weight - 35) * 2 * 48 } } });

test("the number in a wheel's band is sent, even if the wheel is still moving", async () => {
  await show({ me: { ...NEW, onboardingStep: "goal" } });
  await act(async () => void fireEvent.press(screen.getByLabelText("Previous")));
  const wheel = screen.getByText("75", { includeHiddenElements: true });
  fireEvent(wheel, "scrollBeginDrag", at(75));
  fireEvent.scroll(wheel, at(80));
  await press("Continue");
  expect(save.mock.calls.map(([{ answers }]) => answers)).toEqual([{ weightKg: 80 }]);
});

test("an answer that changes while it is being saved is saved again before the next page opens", async () => {
  let answer: () => void = () => undefined;
  save.mockReturnValueOnce(
    new Promise((resolve) => {
      answer = () => resolve({ data: {} });
    }),
  );
  await show({ me: { ...NEW, onboardingStep: "goal" } });
  await act(async () => void fireEvent.press(screen.getByLabelText("Previous")));
  await act(async () => void fireEvent.press(screen.getByText("76", { includeHiddenElements: true })));
  await press("Continue");
  // The wheel still turns when the answer comes.
  const wheel = screen.getByText("76", { includeHiddenElements: true });
  fireEvent(wheel, "scrollBeginDrag", at(76));
  fireEvent.scroll(wheel, at(90));
  await act(async () => answer());
  expect(save.mock.calls.map(([{ answers }]) => answers)).toEqual([{ weightKg: 76 }, { weightKg: 90 }]);
  expect(screen.getByRole("radio", { name: /Lose weight/ })).toBeOnTheScreen();
});

test("“Allow all” opens the next page without waiting for the phone's dialog, and saves every reminder", async () => {
  const update = jest.spyOn(users, "updateMe").mockResolvedValue({});
  jest.spyOn(platform, "subscribePush").mockResolvedValue({});
  writeOnboardingDraft({ answers: ANSWERED, pageIndex: 6 });
  await show({ me: NEW });
  await waitFor(() => expect(screen.getByText("Allow all")).toBeOnTheScreen());
  await press("Allow all");
  expect(screen.getByText("Fill me in, Emma!")).toBeOnTheScreen();
  expect(update).toHaveBeenCalledWith({
    notificationTopics: { workout_reminder: true, meal_reminders: true, water_nudges: true },
  });
});
