import { renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { saveWorkoutDraft } from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";
import type { DraftExercise } from "@/domain/training/session";
import { I18nProvider } from "@/i18n/provider";
import { today } from "@/platform/today";
import { useTrainingOverview } from "@/training/tab/use-training-overview";
import { withQueue } from "../../../test/with-queue";
import { followProgram } from "./followed-program";
import { useNextSession } from "./next-session";
import { programRepository } from "./program-repository";
import { useTodaysPlan } from "./todays-plan";
import { trainingRepository } from "./workout-logs";

const phone = withQueue();
const wrapper = ({ children }: { children: ReactNode }) => (
  <phone.wrapper>
    <I18nProvider>{children}</I18nProvider>
  </phone.wrapper>
);
const days = ["push", "pull"].map((id) => ({
  id,
  name: id,
  createdById: phone.owner,
  programId: "own",
  exercises: [{ id: `${id}-press`, dayOfWeek: 0 }],
}));

beforeEach(() => {
  phone.client.setQueryDefaults(queryKeys.me, { staleTime: Number.POSITIVE_INFINITY, gcTime: 60_000 });
  phone.client.setQueryData(queryKeys.me, { id: phone.owner });
  jest.spyOn(programRepository, "listRoutines").mockResolvedValue(days);
  jest.spyOn(programRepository, "listPrograms").mockResolvedValue([{ id: "own", _count: { routines: 2 } }]);
  const listed = days.map(({ exercises: _, ...day }) => ({ ...day, _count: { exercises: 1 } }));
  jest.spyOn(programRepository, "getProgram").mockResolvedValue({ id: "own", routines: listed });
});

test("of a program the day after the last one done is next, whatever the weekday", async () => {
  jest
    .spyOn(programRepository, "getRoutine")
    .mockImplementation(async (id) => days.find((day) => day.id === id));
  let tellWorkouts = (_: object[]) => undefined as unknown;
  jest.spyOn(trainingRepository, "listWorkoutLogs").mockReturnValue(
    new Promise((resolve) => {
      tellWorkouts = resolve;
    }),
  );
  const offered: (string | undefined)[] = [];
  const { result } = renderHook(
    () => {
      const { session } = useNextSession();
      offered.push(session?.name);
      return session;
    },
    {
      wrapper,
    },
  );
  await waitFor(() => expect(programRepository.getProgram).toHaveBeenCalled());
  tellWorkouts([{ id: "1", routineId: "push", workoutDate: "2026-05-01T10:00" }]);
  await waitFor(() =>
    expect(result.current).toMatchObject({ name: "pull", dayIndex: null, isOfThatDay: false }),
  );
  expect(offered).not.toContain("push");
});

test("a program's day has its own name, even if it is the weekly workout", async () => {
  jest
    .spyOn(programRepository, "getRoutine")
    .mockImplementation(async (id) => days.find((day) => day.id === id));
  const done = { id: "1", routineId: "pull", workoutDate: "2026-05-01T10:00" };
  jest.spyOn(trainingRepository, "listWorkoutLogs").mockResolvedValue([done]);
  const { result } = renderHook(() => useNextSession().session, { wrapper });
  await waitFor(() => expect(result.current).toMatchObject({ name: "push", dayIndex: 0 }));
});

test("a program's day that fails to load is still the next one, without exercises", async () => {
  jest
    .spyOn(programRepository, "getRoutine")
    .mockRejectedValue(Object.assign(new Error("No"), { status: 403 }));
  const done = { id: "1", routineId: "push", workoutDate: "2026-05-01T10:00" };
  jest.spyOn(trainingRepository, "listWorkoutLogs").mockResolvedValue([done]);
  const { result } = renderHook(
    () => [useNextSession().session, useTodaysPlan(), useTrainingOverview().poster] as const,
    { wrapper },
  );
  await waitFor(() => expect(result.current[0]?.name).toBe("pull"));
  const [day, quickLog, train] = result.current;
  expect(day).toMatchObject({ exercises: [], routine: { id: "pull" }, dayIndex: null });
  expect(quickLog).toMatchObject({ title: "pull", muscles: "", duration: "" });
  expect(train).toMatchObject({ kind: "workout", fallbackTitle: "pull" });
});

test("a begun workout stays the next one if the coach deletes its day or assigns another program, unless the client has switched", async () => {
  const hear = (hasCoach: boolean) => phone.client.setQueryData(queryKeys.me, { id: phone.owner, hasCoach });
  hear(true);
  jest
    .spyOn(programRepository, "getRoutine")
    .mockImplementation(async (id) => days.find((day) => day.id === id));
  jest.spyOn(trainingRepository, "listWorkoutLogs").mockResolvedValue([]);
  const begin = (programId: string | null, completed: boolean) => {
    const squat = { exerciseId: "squat", secondaryMuscles: [], setRows: [{ completed }, {}] };
    const draft = {
      name: "legs",
      programId,
      startedAt: 1,
      exercises: [squat as Partial<DraftExercise> as DraftExercise],
    };
    const place = { clientId: phone.owner, routineId: "legs", dayOfWeek: 0, dateIso: today() };
    return saveWorkoutDraft({ ...place, draft });
  };
  const offered = async (name: string) => {
    const { result, unmount } = renderHook(
      () => [useNextSession().session, useTrainingOverview().poster] as const,
      { wrapper },
    );
    const isInProgress = name === "legs";
    await waitFor(() => expect(result.current[0]).toMatchObject({ name, isBegun: isInProgress }));
    await waitFor(() => expect(result.current[1]).toMatchObject({ fallbackTitle: name, isInProgress }));
    const { exercises } = result.current[0] ?? {};
    unmount();
    return exercises;
  };
  await begin("own", false);
  await offered("push");
  await begin("own", true);
  expect(await offered("legs")).toMatchObject([{ exerciseId: "squat", sets: 2, dayOfWeek: 0 }]);
  await begin("former", true);
  await offered("legs");
  // Now the day belongs to a weekly workout, from which the coach has removed it.
  await begin(null, true);
  const monday = { id: "legs", createdById: phone.owner, exercises: [{ id: "lunge", dayOfWeek: 0 }] };
  const wednesday = { ...monday, exercises: [{ id: "lunge", dayOfWeek: 2 }] };
  for (const [week, name] of [
    [wednesday, "legs"],
    [monday, "push"],
  ] as const) {
    phone.client.removeQueries({ queryKey: queryKeys.routinesAll });
    jest.spyOn(programRepository, "listRoutines").mockResolvedValue([...days, week]);
    await offered(name);
  }
  await begin("former", true);
  await offered("legs");
  // Without a coach, the client has deleted the day themselves.
  hear(false);
  await offered("push");
  hear(true);
  await offered("legs");
  followProgram({ programId: "own", amongIds: ["own", "former"] });
  await offered("push");
});
