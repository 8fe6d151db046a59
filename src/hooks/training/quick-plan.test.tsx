import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { authClient } from "@/data/server/auth-client";
import { programs } from "@/data/server/endpoints/programs";
import { asArray, unwrap } from "@/domain/replies";
import { I18nProvider } from "@/i18n/provider";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { programRepository as repository } from "./program-repository";
import { COACH_LIBRARY, useQuickPlan } from "./quick-plan";

const platform = runningPlatform();

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
});

function inApp() {
  const { wrapper: Cache } = withCache();
  return ({ children }: { children: ReactNode }) => (
    <I18nProvider>
      <Cache>{children}</Cache>
    </I18nProvider>
  );
}

test.each([
  ["the answer with the program", "/programs", false],
  ["the answer with its day", "/programs/:id/routines", false],
  ["that answer, and what takes the program back,", "/programs/:id/routines", true],
])("a plan is made once, although %s got lost", async (_, path, staysBehind) => {
  const onSettled = jest.fn();
  const { result } = renderHook(() => useQuickPlan(null, { onSettled }), { wrapper: inApp() });
  const before = asArray(await repository.listPrograms()).length;
  const picked = [{ id: "exercise-barbell-bench-press" }, { id: "exercise-dumbbell-goblet-squat" }];
  await platform.control.fault({ method: "POST", path, times: 1, drop: "response" });
  if (staysBehind) await platform.control.fault({ method: "DELETE", path: "/programs/:id", drop: "request" });
  for (const attempt of [1, 2]) {
    act(() => result.current.mutate(picked));
    await waitFor(() => expect(onSettled).toHaveBeenCalledTimes(attempt));
    await platform.control.clearFaults();
  }
  await waitFor(() => expect(result.current.data?.program.title).toBe("My Program #1"));
  const { program, routine } = result.current.data ?? {};
  expect(asArray(await repository.listPrograms())).toHaveLength(before + 1);
  const days = unwrap(await repository.getProgram(program?.id ?? ""))?.routines ?? [];
  expect(days.map(({ id, name }) => [id, name])).toEqual([[routine?.id, "Day 1"]]);
  expect(unwrap(await repository.getRoutine(routine?.id ?? ""))?.exercises).toHaveLength(2);
});

test("a coach's second try leaves a client's program of the same name alone", async () => {
  await authClient.signIn.username({ username: "sara", password });
  const draft = unwrap(await repository.createProgram({ title: "My Program #1" }))?.id ?? "";
  await repository.addRoutineToProgram(draft, { name: "Day 1" });
  const copy = unwrap(await programs.assign(draft, { clientId: "user-jonas" }))?.programId ?? "";
  await repository.deleteProgram(draft);

  const library = asArray(await repository.listPrograms(COACH_LIBRARY));
  const onSettled = jest.fn();
  const { result } = renderHook(() => useQuickPlan(library, { onSettled }), { wrapper: inApp() });
  await platform.control.fault({ method: "POST", path: "/programs", times: 1, drop: "request" });
  for (const attempt of [1, 2]) {
    act(() => result.current.mutate([{ id: "exercise-plank" }]));
    await waitFor(() => expect(onSettled).toHaveBeenCalledTimes(attempt));
  }
  expect(result.current.data?.program).toMatchObject({ title: "My Program #1" });
  expect(result.current.data?.program.id).not.toBe(copy);
  expect(unwrap(await repository.getProgram(copy))?.routines).toMatchObject([{ exercises: [] }]);
});
