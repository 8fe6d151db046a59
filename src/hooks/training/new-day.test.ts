import { act, renderHook, waitFor } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { asArray, unwrap } from "@/domain/replies";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useNewDay } from "./new-day";
import { useProgram, usePrograms } from "./programs";
import { useRoutine } from "./routines";

const platform = runningPlatform();

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
});

test.each([
  ["the answer with the day", { path: "/programs/:id/routines", drop: "response" }],
  ["the answer to its exercises", { path: "/routines/:id/exercises/bulk", drop: "response" }],
  ["the request with its exercises", { path: "/routines/:id/exercises/bulk", drop: "request" }],
] as const)("a day is added once, although %s got lost", async (_, fault) => {
  const { wrapper } = withCache();
  const onSettled = jest.fn();
  const { result } = renderHook(
    () => {
      const programId = asArray(usePrograms().data)[0]?.id ?? "";
      const days = unwrap(useProgram(programId).data)?.routines ?? [];
      const first = unwrap(useRoutine(days[0]?.id).data);
      const last = unwrap(useRoutine(days.at(-1)?.id).data);
      return { days, first, last, ...useNewDay(programId, days, { onSettled }) };
    },
    { wrapper },
  );
  await waitFor(() => expect(result.current.first?.exercises).toHaveLength(5));
  const exercises = asArray(result.current.first?.exercises).flatMap(({ exercise }) => exercise ?? []);
  const day = { name: "Day 4", description: null, coverImage: null, exercises };
  const add = async (attempt: number) => {
    act(() => result.current.add(day));
    await waitFor(() => expect(onSettled).toHaveBeenCalledTimes(attempt));
  };
  await act(async () => void (await platform.control.fault({ method: "POST", times: 1, ...fault })));
  await add(1);
  await add(2);
  await waitFor(() =>
    expect(result.current.days.map(({ name }) => name)).toEqual(["Day 1", "Day 2", "Day 3", "Day 4"]),
  );
  await waitFor(() => expect(result.current.last?.name).toBe("Day 4"));
  await waitFor(() => expect(result.current.last?.exercises).toHaveLength(5));
});
