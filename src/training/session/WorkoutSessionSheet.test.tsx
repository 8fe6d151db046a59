import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { Modal, TextInput } from "react-native";
import { listOutbox } from "@/data/device/outbox";
import { listRecords } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import * as drafts from "@/data/device/workout-drafts";
import { workoutLogs } from "@/data/server/endpoints/workout-logs";
import { queryKeys } from "@/data/server/query-keys";
import type { WorkoutLog } from "@/domain/training/records";
import type { SessionRoutine } from "@/domain/training/session";
import { buildSessionSummary } from "@/domain/training/session-summary";
import { I18nProvider } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { today } from "@/platform/today";
import { flushOutbox } from "@/sync/sending/sender";
import { toast } from "@/ui/notices/toast";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { withQueue } from "../../../test/with-queue";
import { ExercisePickerSheet } from "../own-workouts/ExercisePickerSheet";
import { WorkoutSessionSheet } from "./WorkoutSessionSheet";

const mockStored: WorkoutLog[] = [];
const mockRefusals: Error[] = [];
jest.mock("@/data/server/endpoints/workout-logs", () => ({
  workoutLogs: {
    list: async () => ({ data: mockStored }),
    create: jest.fn(async (log: WorkoutLog) => {
      const refusal = mockRefusals.shift();
      if (refusal) throw refusal;
      mockStored.push({ ...log, id: `w${mockStored.length + 1}` });
      return { data: mockStored.at(-1) };
    }),
  },
}));
const mockReported = jest.fn(async (_swap: object) => null);
jest.mock("@/data/server/endpoints/coach", () => ({
  coach: { logExerciseSwap: (swap: object) => mockReported(swap) },
}));
jest.mock("../own-workouts/ExercisePickerSheet", () => ({ ExercisePickerSheet: jest.fn(() => null) }));
jest.mock("../library/ExerciseDetailSheet", () => ({ ExerciseDetailSheet: () => null }));

const phone = withQueue();
const told = jest.spyOn(toast, "error").mockReturnValue("");
const onFinished = jest.fn();
const onClose = jest.fn();

const row = (name: string, sets: number) => ({
  id: `row ${name}`,
  exerciseId: name,
  exercise: { id: name, name, bodyPart: "upper legs" },
  sets,
  reps: 8,
  weightKg: 60,
});
const LEGS: SessionRoutine = { id: "legs", name: "Legs", dayOfWeek: 0, exercises: [row("squat", 2)] };

beforeEach(async () => {
  jest.clearAllMocks();
  mockStored.length = 0;
  mockRefusals.length = 0;
  await drafts.clearWorkoutDraftsOf(phone.owner);
});

async function begin(routine = LEGS, permissions: object = { hasCoach: false }) {
  phone.client.setQueryData(queryKeys.me, { id: phone.owner });
  phone.client.setQueryData(queryKeys.myPermissions, { data: permissions });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <I18nProvider>
      <ThemeProvider>
        <phone.wrapper>{children}</phone.wrapper>
      </ThemeProvider>
    </I18nProvider>
  );
  const view = render(
    <WorkoutSessionSheet open routine={routine} onClose={onClose} onFinished={onFinished} />,
    { wrapper },
  );
  await screen.findByLabelText("Mark set 1 as done");
  return view;
}
const check = (set: number) => fireEvent.press(screen.getByLabelText(`Mark set ${set} as done`));
const press = (name: string) => fireEvent.press(screen.getByText(name));
/**
 * Goes on to the exercise at this place, such as "2 / 3". One tap at a time, as a button counts simultaneous taps as
 * one.
 */
const goOnTo = (place: string) =>
  waitFor(() => {
    if (!screen.queryByText(place)) press("Next exercise");
    screen.getByText(place);
  });
const draft = () => drafts.loadWorkoutDraft({ clientId: phone.owner, routineId: "legs", dateIso: today() });
const outcome = async () => {
  await waitFor(() => expect(onFinished).toHaveBeenCalledTimes(1));
  return onFinished.mock.lastCall?.[0];
};

test("a refused workout stays open with its sets, and a retry saves it once", async () => {
  mockRefusals.push(Object.assign(new Error("Too heavy"), { status: 400 }));
  await begin();
  check(1);
  press("Finish workout");
  await waitFor(() =>
    expect(told.mock.calls).toEqual([["Couldn't save this workout.", { description: "Too heavy" }]]),
  );
  await waitFor(async () => expect((await draft())?.exercises[0]?.setRows?.[0]?.completed).toBe(true));
  expect([onFinished.mock.calls, await listOutbox()]).toEqual([[], []]);

  await screen.findByText("Finish workout");
  press("Finish workout");
  expect(await outcome()).toMatchObject({ logId: "w1", outboxEntryId: null, offline: false });
  expect(mockStored).toHaveLength(1);
  // While the page closes, the workout can't be saved again, and isn't shown as its own "last time".
  expect([screen.queryByText("Finish workout"), screen.queryByText("60kg × 8")]).toEqual([null, null]);
  await waitFor(async () => expect(await draft()).toBeNull());
});

test("a checked set is stored at once, as Android may end the app right after it; typing is debounced", async () => {
  const save = jest.spyOn(drafts, "saveWorkoutDraft");
  const doneOnPhone = () =>
    save.mock.lastCall?.[0].draft?.exercises[0]?.setRows?.map(({ completed }) => completed);
  await begin();
  jest.useFakeTimers();
  fireEvent.changeText(screen.getByLabelText("Set 1 reps"), "9");
  await act(async () => undefined);
  expect(save).not.toHaveBeenCalled();
  check(1);
  await act(async () => undefined);
  expect(doneOnPhone()).toEqual([true, false]);
  check(2);
  await act(async () => undefined);
  expect(doneOnPhone()).toEqual([true, true]);
  jest.useRealTimers();
  save.mockRestore();
});

test("a workout that is finished more than an hour after its last set ends with that set", async () => {
  const begunAt = new Date(2026, 2, 12, 18, 0).getTime();
  const clock = jest.spyOn(Date, "now").mockReturnValue(begunAt);
  const finishAfter = async (minutes: number) => {
    onFinished.mockClear();
    clock.mockReturnValue(begunAt);
    const view = await begin();
    clock.mockReturnValue(begunAt + 40 * 60_000);
    check(1);
    clock.mockReturnValue(begunAt + (40 + minutes) * 60_000);
    press("Finish workout");
    const { stats } = await outcome();
    view.unmount();
    const { workoutDate, duration } = mockStored.at(-1) ?? {};
    // The date identifies a workout.
    expect(stats).toMatchObject({ workoutDate, durationSeconds: Number(duration) * 60 });
    return [Date.parse(workoutDate ?? "") - begunAt, duration];
  };
  expect(await finishAfter(60)).toEqual([100 * 60_000, 100]);
  expect(await finishAfter(13 * 60)).toEqual([40 * 60_000, 40]);
  clock.mockRestore();
});

test("a workout that goes past midnight is dated on the day it began, with its real duration and a unique time", async () => {
  const clock = jest.spyOn(Date, "now");
  type Time = [hours: number, minutes: number, seconds?: number, milliseconds?: number];
  const at = (...time: Time) => new Date(2026, 2, 12, ...time).getTime();
  const train = async (begunAt: Time, lastSet: Time, endedAt: Time) => {
    onFinished.mockClear();
    clock.mockReturnValue(at(...begunAt));
    const view = await begin();
    clock.mockReturnValue(at(...lastSet));
    check(1);
    clock.mockReturnValue(at(...endedAt));
    press("Finish workout");
    const { stats } = await outcome();
    view.unmount();
    const { workoutDate, duration } = mockStored.at(-1) ?? {};
    expect(stats).toMatchObject({
      workoutDate,
      durationSeconds: Math.floor((at(...endedAt) - at(...begunAt)) / 1000),
    });
    return [Date.parse(workoutDate ?? ""), duration];
  };
  expect(await train([22, 30], [24, 15], [24, 18, 7, 123])).toEqual([at(23, 59, 7, 123), 108]);
  expect(await train([23, 20], [23, 50], [24, 32, 41, 5])).toEqual([at(23, 59, 41, 5), 73]);
  expect(await train([24, 0], [24, 30], [24, 40])).toEqual([at(24, 40), 40]);
  clock.mockRestore();
});

test("a workout that was left open closes on return the next morning, unless it is being saved", async () => {
  const clock = jest.spyOn(Date, "now");
  const comeBackAt = async (day: number, hour: number, minute: number) => {
    clock.mockReturnValue(new Date(2026, 2, day, hour, minute).getTime());
    await act(async () => emitAppEvent("focus"));
    return onClose.mock.calls.length;
  };
  clock.mockReturnValue(new Date(2026, 2, 12, 21, 0).getTime());
  await begin();
  // Before the first set, the time of opening counts.
  expect([await comeBackAt(12, 21, 30), await comeBackAt(13, 0, 0)]).toEqual([0, 0]);
  clock.mockReturnValue(new Date(2026, 2, 12, 21, 40).getTime());
  check(1);
  expect([await comeBackAt(13, 0, 30), await comeBackAt(13, 7, 25)]).toEqual([0, 1]);
  let answer = (_log: object) => {};
  jest.mocked(workoutLogs.create).mockReturnValueOnce(new Promise((end) => (answer = end)) as never);
  press("Finish workout");
  await waitFor(() => expect(workoutLogs.create).toHaveBeenCalled());
  expect(await comeBackAt(13, 7, 26)).toBe(1);
  await act(async () => answer({ data: { id: "w1" } }));
  await outcome();
  clock.mockRestore();
});

test("a draft that wasn't cleared in time isn't resumed once its workout is saved", async () => {
  const clear = jest.spyOn(drafts, "clearWorkoutDraft").mockResolvedValue();
  phone.setOnline(false);
  await begin();
  check(1);
  press("Finish workout");
  await outcome();
  expect(clear).toHaveBeenCalled();
  expect(await draft()).toBeNull();
  clear.mockRestore();
});

test("the last set of an exercise opens the next one, unless a later one is open by then", async () => {
  await begin({ ...LEGS, exercises: [row("squat", 1), row("lunge", 1), row("curl", 1)] });
  check(1);
  await goOnTo("2 / 3");
  await goOnTo("3 / 3");
  // Longer than the delay before the next exercise is opened.
  await act(() => new Promise((end) => setTimeout(end, 500)));
  expect(screen.getByText("3 / 3")).toBeTruthy();
});

test.each(["Next exercise", "Up next"])(
  "a tap on “%s” just after the next exercise has opened by itself skips none",
  async (way) => {
    await begin({ ...LEGS, exercises: [row("squat", 1), row("lunge", 1), row("curl", 1), row("row", 1)] });
    jest.useFakeTimers();
    const wait = (ms: number) => act(async () => void jest.advanceTimersByTime(ms));
    check(1);
    await wait(450);
    screen.getByText("2 / 4");
    await wait(900);
    press(way);
    await wait(400);
    screen.getByText("2 / 4");
    press(way);
    await wait(0);
    screen.getByText("3 / 4");
    jest.useRealTimers();
  },
);

test("a resumed workout opens the last exercise with a done set, or the next one if that is complete", async () => {
  const plan = { ...LEGS, exercises: [row("squat", 1), row("lunge", 2), row("curl", 1)] };
  const first = await begin(plan);
  screen.getByText("1 / 3");
  await goOnTo("2 / 3");
  check(1);
  first.unmount();
  await waitFor(async () => expect(await draft()).not.toBeNull());
  const second = await begin(plan);
  screen.getByText("2 / 3");
  check(2);
  second.unmount();
  await waitFor(async () => expect((await draft())?.exercises[1]?.setRows?.[1]?.completed).toBe(true));
  await begin(plan);
  screen.getByText("3 / 3");
});

test("the back key asks before the workout is left", async () => {
  await begin();
  act(() => screen.UNSAFE_getAllByType(Modal)[0]?.props.onRequestClose());
  screen.getByText("Leave the workout?");
  expect(onClose).not.toHaveBeenCalled();
  press("Yes, leave");
  expect(onClose).toHaveBeenCalledTimes(1);
});

test("finishing without a done set saves no log, and says why if something was typed", async () => {
  const view = await begin();
  press("Finish workout");
  expect([onClose.mock.calls.length, told.mock.calls]).toEqual([1, []]);
  fireEvent.changeText(screen.getByLabelText("Set 2 reps"), "12");
  press("Finish workout");
  expect([onClose.mock.calls.length, told.mock.calls]).toEqual([
    2,
    [["Log at least one set before finishing."]],
  ]);
  expect(mockStored).toEqual([]);
  view.unmount();
  await waitFor(async () => expect((await draft())?.exercises[0]?.setRows?.[1]?.reps).toBe("12"));
});

test("a workout that was only looked at has no draft, so that the next opening shows the coach's changes", async () => {
  const first = await begin();
  first.unmount();
  const changed = { ...LEGS, exercises: [{ ...row("squat", 2), weightKg: 70 }] };
  const second = await begin(changed);
  expect(screen.getByLabelText("Set 1 weight in kg").props.value).toBe("70");
  press("Finish workout");
  expect([onClose.mock.calls.length, told.mock.calls]).toEqual([1, []]);
  check(1);
  second.unmount();
  await waitFor(async () => expect(await draft()).not.toBeNull());
  await begin();
  expect(screen.getByLabelText("Set 1 weight in kg").props.value).toBe("70");
});

test("“Finish workout” focuses the field with an unreadable number", async () => {
  const focus = jest.spyOn(TextInput.prototype as TextInput, "focus");
  await begin({ ...LEGS, exercises: [row("squat", 2), row("lunge", 1)] });
  check(1);
  fireEvent.changeText(screen.getByLabelText("Set 2 reps"), "1.2.5");
  await goOnTo("2 / 2");
  press("Finish workout");
  expect(screen.getByText("1 / 2")).toBeTruthy();
  expect(focus.mock.contexts.map(({ props }) => props.accessibilityLabel)).toEqual(["Set 2 reps"]);
  expect(mockStored).toEqual([]);
});

const LAST_TIME = {
  exercises: [{ exerciseId: "squat", setData: [{ reps: 10, weight: 62.5, completed: true }] }],
};

test.each<[string, object, readonly string[], number]>([
  ["as planned", { weightKg: 60 }, [], 480],
  ["with nothing typed but a weight of last time", { weightKg: null }, [], 0],
  ["with nothing planned, reps neither", { weightKg: null, reps: null }, [], 0],
  ["typed after the tick", { weightKg: null }, ["62.5"], 500],
  ["emptied after the tick", { weightKg: 60 }, [""], 0],
  ["of fifty pounds", { weightKg: 22.6796 }, [], 181],
  ["of the body's weight", { weightKg: 10, equipment: "body weight" }, [], 0],
])("a done set %s is saved with the values that its row shows", async (_, planned, typed, volume) => {
  phone.client.setQueryData(queryKeys.workoutLogs({ clientId: phone.owner, limit: 40 }), {
    data: [LAST_TIME],
  });
  await begin({ ...LEGS, exercises: [{ ...row("squat", 1), ...planned }] });
  check(1);
  for (const text of typed) fireEvent.changeText(screen.getByLabelText("Set 1 weight in kg"), text);
  const read = (label: string) => {
    const { value, placeholder } = screen.queryByLabelText(label)?.props ?? {};
    return Number(value || placeholder || 0);
  };
  const shown = { weight: read("Set 1 weight in kg"), reps: read("Set 1 reps") };
  expect(screen.getAllByText(String(volume))).not.toHaveLength(0);
  press("Finish workout");
  const { stats } = await outcome();
  const [stored] = mockStored[0]?.exercises?.[0]?.setData ?? [];
  expect({ weight: Number(stored?.weight), reps: Number(stored?.reps) }).toEqual(shown);
  expect(buildSessionSummary(stats).tonnageKg).toBe(volume);
});

test.each(["online", "without a connection", "with the data on the phone", "closed in between"])(
  "a second workout with only one typed weight is shown as “last time” just as it was saved: %s",
  async (how) => {
    const isLocal = how === "with the data on the phone";
    if (isLocal) rememberStorageMode("local");
    phone.client.setQueryData(queryKeys.workoutLogs({ clientId: phone.owner, limit: 40 }), { data: [] });
    phone.setOnline(how !== "without a connection");
    const plan = { ...LEGS, exercises: [{ ...row("squat", 2), weightKg: null }] };
    const weigh = (set: number, kilograms: string) =>
      fireEvent.changeText(screen.getByLabelText(`Set ${set} weight in kg`), kilograms);
    const first = await begin(plan);
    for (const set of [1, 2]) {
      weigh(set, "62.5");
      check(set);
    }
    press("Finish workout");
    await outcome();
    first.unmount();

    onFinished.mockClear();
    let second = await begin(plan);
    await waitFor(() => expect(screen.getAllByText("62.5kg × 8")).toHaveLength(2));
    check(1);
    check(2);
    if (how === "closed in between") {
      second.unmount();
      await waitFor(async () => expect((await draft())?.exercises[0]?.setRows?.[1]?.completed).toBe(true));
      second = await begin(plan);
    }
    weigh(2, "60");
    screen.getByText("480");
    press("Finish workout");
    expect(buildSessionSummary((await outcome()).stats)).toMatchObject({ tonnageKg: 480, setCount: 2 });
    second.unmount();

    await begin(plan);
    await waitFor(() => screen.getByText("60kg × 8"));
    screen.getByText("0kg × 8");
    phone.setOnline(true);
    await act(() => flushOutbox());
    const logs = isLocal ? await listRecords<WorkoutLog>("workoutLog") : mockStored;
    expect(
      logs.map(({ exercises }) => exercises?.[0]?.setData?.map(({ weight }) => Number(weight))).sort(),
    ).toEqual([
      [0, 60],
      [62.5, 62.5],
    ]);
  },
);

test("“Finish workout” goes back to a text that is no number instead of saving it", async () => {
  await begin({ ...LEGS, exercises: [row("squat", 1), row("lunge", 1)] });
  check(1);
  fireEvent.changeText(screen.getByLabelText("Set 1 reps"), "8-");
  await goOnTo("2 / 2");
  press("Finish workout");
  expect(screen.getByLabelText("Set 1 reps").props.value).toBe("8-");
  fireEvent.changeText(screen.getByLabelText("Set 1 reps"), "٨");
  await goOnTo("2 / 2");
  press("Finish workout");
  await outcome();
  expect(mockStored[0]?.exercises?.map(({ setData }) => setData?.[0]?.reps)).toEqual([8, 8]);
});

test("a record is only reported if the earlier workouts are loaded, and it beats all of them", async () => {
  const squat = (weight: number): WorkoutLog => ({
    exercises: [{ exerciseId: "squat", setData: [{ reps: 8, weight, completed: true }] }],
  });
  const toBeat = queryKeys.workoutLogs({ clientId: phone.owner, limit: 100 });
  const recordsAfter = async (before: WorkoutLog[] | null) => {
    if (before) phone.client.setQueryData(toBeat, { data: before });
    else phone.client.removeQueries({ queryKey: toBeat });
    onFinished.mockClear();
    const view = await begin();
    check(1);
    press("Finish workout");
    const { prCount } = buildSessionSummary((await outcome()).stats);
    view.unmount();
    return prCount;
  };
  const lately = Array(40).fill(squat(50));
  expect(await recordsAfter(lately)).toBe(1);
  expect(await recordsAfter([...lately, squat(120)])).toBe(0);
  phone.setOnline(false);
  expect(await recordsAfter(null)).toBe(0);
});

test("in device-only mode the log has the names of the workout and its exercises", async () => {
  rememberStorageMode("local");
  await begin();
  check(1);
  press("Finish workout");
  const { logId } = await outcome();
  const logs = await listRecords<WorkoutLog>("workoutLog");
  expect(logs.find(({ id }) => id === logId)).toMatchObject({
    routine: { id: "legs", name: "Legs" },
    exercises: [{ exercise: { name: "squat", bodyPart: "upper legs" } }],
  });
  await waitFor(async () => expect(await draft()).toBeNull());
});

test("swapping an exercise keeps its sets, and reports both exercises to the coach", async () => {
  await begin(LEGS, { hasCoach: true, permissions: { canSwapExercise: true } });
  check(1);
  fireEvent.press(screen.getByLabelText("Change exercise"));
  const picker = jest.mocked(ExercisePickerSheet).mock.lastCall?.[0];
  expect(picker).toMatchObject({ open: true, defaultBodyPart: "upper legs", excludeExerciseId: "squat" });
  act(() => {
    picker?.onPick?.({ id: "lunge", name: "lunge" });
    picker?.onClose();
  });
  expect(screen.getByText("Lunge")).toBeTruthy();
  press("Finish workout");
  await outcome();
  expect(mockStored[0]?.exercises).toMatchObject([
    { exerciseId: "lunge", setData: [{ completed: true }, {}] },
  ]);
  expect(mockReported.mock.calls).toEqual([[{ oldExerciseName: "Squat", newExerciseName: "Lunge" }]]);
});

test("without the permission to swap exercises there is no button for it", async () => {
  await begin(LEGS, { hasCoach: true, permissions: {} });
  expect(screen.queryByLabelText("Change exercise")).toBeNull();
});
