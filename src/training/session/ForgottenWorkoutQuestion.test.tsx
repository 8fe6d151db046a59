import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { Modal } from "react-native";
import { listOutbox } from "@/data/device/outbox";
import { clearWorkoutDraftsOf, saveWorkoutDraft, takeForgottenDrafts } from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";
import type { WorkoutLog } from "@/domain/training/records";
import { buildSessionExercises } from "@/domain/training/session";
import { withSetChanged } from "@/domain/training/session-edits";
import { I18nProvider } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHost } from "@/ui/sheet/SheetHost";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { withQueue } from "../../../test/with-queue";
import { ForgottenWorkoutQuestion } from "./ForgottenWorkoutQuestion";

const mockStored: WorkoutLog[] = [];
const mockRefusals: Error[] = [];
jest.mock("@/data/server/endpoints/workout-logs", () => ({
  workoutLogs: {
    list: async () => ({ data: mockStored }),
    create: async (log: WorkoutLog) => {
      const refusal = mockRefusals.shift();
      if (refusal) throw refusal;
      mockStored.push({ ...log, id: `w${mockStored.length + 1}` });
      return { data: mockStored.at(-1) };
    },
  },
}));

const phone = withQueue();
const told = jest.spyOn(toast, "error").mockReturnValue("");
// Thursday evening, and the morning after.
const [begun, lastTick, morning] = [
  new Date(2026, 2, 12, 18, 0),
  new Date(2026, 2, 12, 18, 45),
  new Date(2026, 2, 13, 8, 0),
].map(Number) as [number, number, number];
const DAY = 24 * 3_600_000;
const QUESTION = "Save your workout of Thursday?";

const keep = (routineId: string, name?: string, lastTickAt = lastTick) => {
  const exercises = buildSessionExercises({
    exercises: [{ id: "row", exerciseId: "squat", sets: 3, reps: 8, weightKg: 60 }],
  });
  return saveWorkoutDraft({
    clientId: phone.owner,
    routineId,
    dayOfWeek: 3,
    dateIso: "2026-03-12",
    draft: {
      exercises: withSetChanged(exercises, "row", 0, { completed: true, weight: "82.5.0", reps: "8-" }),
      startedAt: begun,
      lastTickAt,
      name,
    },
  });
};

beforeEach(async () => {
  jest.clearAllMocks();
  mockStored.length = 0;
  jest.spyOn(Date, "now").mockReturnValue(morning);
  await clearWorkoutDraftsOf(phone.owner);
  phone.client.setQueryData(queryKeys.me, { id: phone.owner });
});
afterEach(() => jest.mocked(Date.now).mockRestore());

function start(isSheetOpen = false) {
  const app = (isOpen: boolean) => (
    <SheetHost>
      <ForgottenWorkoutQuestion />
      <Sheet screen open={isOpen} onClose={() => undefined} />
    </SheetHost>
  );
  const wrapper = ({ children }: { children: ReactNode }) => (
    <I18nProvider>
      <ThemeProvider>
        <phone.wrapper>{children}</phone.wrapper>
      </ThemeProvider>
    </I18nProvider>
  );
  const view = render(app(isSheetOpen), { wrapper });
  return { ...view, showTabs: () => view.rerender(app(false)) };
}
const isAsked = () => screen.queryByText(QUESTION) !== null;
const comeBack = () => act(async () => emitAppEvent("focus"));
const forgotten = () => takeForgottenDrafts({ clientId: phone.owner, dateIso: "2026-03-13" });
const settle = () => act(() => new Promise((end) => setTimeout(end, 50)));

test("“Save” stores the workout once, dated by its last set, and never asks about it again", async () => {
  await keep("legs", "Legs");
  start();
  await screen.findByText(QUESTION);
  screen.getByText("Legs");
  screen.getByText("1 / 3 done");
  fireEvent.press(screen.getByText("Save"));
  expect(isAsked()).toBe(false);
  await waitFor(() => expect(mockStored).toHaveLength(1));
  expect(mockStored[0]).toMatchObject({
    routineId: "legs",
    workoutDate: new Date(lastTick).toISOString(),
    duration: 45,
    // Nobody can correct unreadable figures any more, so they are stored as far as they can be read.
    exercises: [
      { setData: [{ completed: true, weight: 82.5, reps: 8 }, { completed: false }, { completed: false }] },
    ],
  });
  await waitFor(async () => expect(await forgotten()).toEqual([]));
  await comeBack();
  await settle();
  expect([isAsked(), mockStored.length]).toEqual([false, 1]);
});

test("a workout that went past midnight is asked about, and saved, as one of the day it began", async () => {
  await keep("legs", "Legs", new Date(2026, 2, 13, 0, 10, 7, 123).getTime());
  start();
  await screen.findByText(QUESTION);
  fireEvent.press(screen.getByText("Save"));
  await waitFor(() => expect(mockStored).toHaveLength(1));
  const workoutDate = new Date(2026, 2, 12, 23, 59, 7, 123).toISOString();
  expect(mockStored[0]).toMatchObject({ workoutDate, duration: 370 });
});

test("a workout that the server refuses is kept, and asked about again the next day", async () => {
  mockRefusals.push(Object.assign(new Error("Too heavy"), { status: 400 }));
  await keep("legs");
  start();
  await screen.findByText("New Workout");
  fireEvent.press(screen.getByText("Save"));
  await waitFor(() => expect(told).toHaveBeenCalledTimes(1));
  await settle();
  await comeBack();
  await settle();
  expect([isAsked(), await listOutbox()]).toEqual([false, []]);
  jest.mocked(Date.now).mockReturnValue(morning + DAY);
  await comeBack();
  await screen.findByText(QUESTION);
  fireEvent.press(screen.getByText("Save"));
  await waitFor(() => expect(mockStored).toHaveLength(1));
});

test("“Discard” deletes the workout; the back key keeps it for the next start of the app", async () => {
  await keep("legs");
  const first = start();
  await screen.findByText(QUESTION);
  act(() => screen.UNSAFE_getAllByType(Modal)[0]?.props.onRequestClose());
  expect(isAsked()).toBe(false);
  await comeBack();
  await settle();
  expect(isAsked()).toBe(false);
  first.unmount();

  start();
  await screen.findByText(QUESTION);
  fireEvent.press(screen.getByText("Discard"));
  await waitFor(async () => expect(await forgotten()).toEqual([]));
  expect(mockStored).toEqual([]);
});

test("each return to the app asks about one of several workouts, and about none twice a day", async () => {
  for (const [minutes, name] of ["Arms", "Back", "Chest"].entries())
    await keep(name, name, lastTick + minutes * 60_000);
  const asked = () => ["Arms", "Back", "Chest"].filter((name) => screen.queryByText(name));
  const putOff = () => act(() => screen.UNSAFE_getAllByType(Modal)[0]?.props.onRequestClose());
  start();
  await screen.findByText("Chest");
  fireEvent.press(screen.getByText("Discard"));
  await waitFor(async () => expect([asked(), (await forgotten()).length]).toEqual([[], 2]));

  const expected: [day: number, asked: string[]][] = [
    [0, ["Back"]],
    [0, ["Arms"]],
    [0, []],
    [1, ["Back"]],
    [1, ["Arms"]],
  ];
  for (const [day, names] of expected) {
    jest.mocked(Date.now).mockReturnValue(morning + day * DAY);
    // Browsers report one return twice, and not always at the same moment.
    await act(async () => {
      emitAppEvent("focus");
      emitAppEvent("focus");
    });
    await settle();
    await comeBack();
    await settle();
    await waitFor(() => expect(asked()).toEqual(names));
    if (names.length > 0) putOff();
    await settle();
    expect(asked()).toEqual([]);
  }
});

test("the question waits while a page covers the tabs", async () => {
  await keep("legs");
  const { showTabs } = start(true);
  await settle();
  expect(isAsked()).toBe(false);
  showTabs();
  await screen.findByText(QUESTION);
});
