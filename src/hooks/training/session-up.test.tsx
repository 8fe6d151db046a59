import { renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { queryKeys } from "@/data/server/query-keys";
import { I18nProvider } from "@/i18n/provider";
import { withQueue } from "../../../test/with-queue";
import { programRepository } from "./program-repository";
import { useSessionUp } from "./session-up";
import { trainingRepository } from "./workout-logs";

const phone = withQueue();
const days = ["push", "pull"].map((id) => ({
  id,
  name: id,
  createdById: phone.owner,
  programId: "own",
  exercises: [{ id: `${id}-press`, dayOfWeek: 0 }],
}));

test("whoever trains a program in turn is offered the day after the last one, whatever the weekday", async () => {
  jest.spyOn(programRepository, "listRoutines").mockResolvedValue(days);
  jest.spyOn(programRepository, "listPrograms").mockResolvedValue([{ id: "own", _count: { routines: 2 } }]);
  jest.spyOn(programRepository, "getProgram").mockResolvedValue({ id: "own", routines: days });
  jest
    .spyOn(programRepository, "getRoutine")
    .mockImplementation(async (id) => days.find((day) => day.id === id));
  let tellWorkouts = (_: object[]) => undefined as unknown;
  jest.spyOn(trainingRepository, "listWorkoutLogs").mockReturnValue(
    new Promise((resolve) => {
      tellWorkouts = resolve;
    }),
  );
  phone.client.setQueryData(queryKeys.me, { id: phone.owner });
  const offered: (string | undefined)[] = [];
  const { result } = renderHook(
    () => {
      const session = useSessionUp();
      offered.push(session?.name);
      return session;
    },
    {
      wrapper: ({ children }: { children: ReactNode }) => (
        <phone.wrapper>
          <I18nProvider>{children}</I18nProvider>
        </phone.wrapper>
      ),
    },
  );
  await waitFor(() => expect(programRepository.getProgram).toHaveBeenCalled());
  tellWorkouts([{ id: "1", routineId: "push", workoutDate: "2026-05-01T10:00" }]);
  await waitFor(() =>
    expect(result.current).toMatchObject({ name: "pull", dayIndex: null, isOfThatDay: false }),
  );
  expect(offered).not.toContain("push");
});
