import { act, renderHook } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { forgetItemsOf, writeLocalDataOwner } from "@/data/device/data-owner";
import { writeActiveTrainingDay } from "@/data/device/training-choices";
import { saveWorkoutDraft } from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";
import type { Routine } from "@/domain/training/records";
import type { DraftExercise } from "@/domain/training/session";
import { I18nProvider } from "@/i18n/provider";
import { withCache } from "../../../test/with-cache";
import { useTodaysPlan } from "./todays-plan";
import { useWorkoutPlansSelection } from "./workout-plans-selection";

const [MONDAY, WEDNESDAY, NEXT_WEDNESDAY] = ["2026-06-01", "2026-06-03", "2026-06-10"];

const plan = (id: string, days: number[], fields: Routine = {}): Routine => ({
  id,
  createdById: "ann",
  daysPerWeek: 4,
  exercises: days.map((dayOfWeek) => ({
    id: `${id}${dayOfWeek}`,
    dayOfWeek,
    exercise: { bodyPart: "chest" },
  })),
  ...fields,
});

function signedIn(routines: Routine[]) {
  const { client, wrapper: Cache } = withCache();
  client.setDefaultOptions({
    queries: { staleTime: Number.POSITIVE_INFINITY, gcTime: Number.POSITIVE_INFINITY },
  });
  client.setQueryData(queryKeys.me, { id: "ann" });
  client.setQueryData(queryKeys.routines({ limit: 40, userId: "ann" }), routines);
  client.setQueryData(queryKeys.programs({ limit: 50 }), []);
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Cache>
      <I18nProvider>{children}</I18nProvider>
    </Cache>
  );
  return { wrapper };
}

beforeEach(() => {
  writeLocalDataOwner("ann");
  forgetItemsOf("ann");
});

test("a day chosen by the client applies to its weekday, and is remembered", () => {
  const { wrapper } = signedIn([plan("own", [0, 2]), plan("coach", [0, 2, 3], { assignedToId: "ann" })]);
  const { result, rerender } = renderHook(
    ({ preferredIso }: { preferredIso: string }) =>
      useWorkoutPlansSelection({ preferredIso, lockToPreferredDay: true }),
    { wrapper, initialProps: { preferredIso: WEDNESDAY } },
  );
  const day = () => [result.current.activeRoutine?.id, result.current.activeDay?.dayOfWeek];
  expect(day()).toEqual(["coach", 2]);
  act(() => result.current.handleActiveDayChange("coach", 1));
  expect(result.current.activeDay).toEqual({ dayOfWeek: 1, exercises: [] });
  rerender({ preferredIso: NEXT_WEDNESDAY });
  expect(day()).toEqual(["coach", 1]);
  rerender({ preferredIso: MONDAY });
  expect(day()).toEqual(["coach", 0]);
  expect(result.current.planSlide).toMatchObject({ activeDayOfWeek: 0, preferredDayOfWeek: 0 });

  act(() => result.current.handleActiveDayChange("coach", 3));
  const { result: another } = renderHook(() => useWorkoutPlansSelection({ preferredIso: WEDNESDAY }), {
    wrapper,
  });
  expect(another.current.activeDay?.dayOfWeek).toBe(3);
});

test("today's card shows what was begun, else the planned session, the chosen or the next one", async () => {
  jest.useFakeTimers({ now: new Date(`${WEDNESDAY}T12:00:00`) });
  const { wrapper } = signedIn([plan("own", [0, 3, 3, 3, 3, 5], { sessionNames: ["Push", "", "", "Legs"] })]);
  const card = async (within = wrapper) => {
    const { result, unmount } = renderHook(useTodaysPlan, { wrapper: within });
    await act(() => jest.advanceTimersByTimeAsync(100));
    unmount();
    return result.current;
  };
  expect(await card()).toMatchObject({
    title: "Legs",
    muscles: "Chest",
    duration: "~32 min",
    icon: "/exercises/filter/chip_chest.svg",
    dayIndex: 3,
    isToday: false,
    isBegun: false,
  });
  writeActiveTrainingDay("own", 0);
  expect(await card()).toMatchObject({ title: "Push", muscles: "Chest", duration: "~20 min" });
  const begun = { exercises: [{ key: "squat" } as DraftExercise], startedAt: 1 };
  await saveWorkoutDraft({
    clientId: "ann",
    routineId: "own",
    dateIso: WEDNESDAY,
    dayOfWeek: 5,
    draft: begun,
  });
  expect(await card()).toMatchObject({ dayIndex: 5, isBegun: true });
  expect(await card(signedIn([plan("own", [])]).wrapper)).toBeNull();
  jest.useRealTimers();
});
