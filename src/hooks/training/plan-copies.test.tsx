import { act, renderHook } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { asArray, localizedName, type Reply, unwrap } from "@/domain/replies";
import type { Routine } from "@/domain/training/records";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { planCopies } from "./plan-copies";
import { programRepository as repository } from "./program-repository";
import { useAssignProgram } from "./programs";
import { useUpdateSet } from "./routine-sets";
import { useAssignRoutine } from "./routines";

const platform = runningPlatform();
const clientId = "user-jonas";

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "sara", password });
});

const plansOf = async () => {
  const routines = asArray(await repository.listRoutines({ assignedToId: clientId }));
  return new Set(routines.map(({ id, programId }) => programId ?? id));
};

/** Assigns plans to the client. Returns the response's data, or null after a failure. */
function coach() {
  const { client, wrapper } = withCache();
  const { result } = renderHook(() => ({ program: useAssignProgram(), routine: useAssignRoutine() }), {
    wrapper,
  });
  const heard = async <Answer,>(give: () => Promise<Reply<Answer>>) => {
    let answer: Reply<Answer>;
    await act(async () => {
      answer = await give().catch(() => null);
    });
    return unwrap(answer);
  };
  return {
    /** The sheet prefetches the client's plans. */
    openSheet: (planId: string) => {
      const { queryKey, read } = planCopies({ kind: "program", planId, clientId });
      return client.fetchQuery({ queryKey, queryFn: read });
    },
    giveProgram: (programId: string, title = "For you") =>
      heard(() => result.current.program.mutateAsync({ programId, clientId, title })),
    giveRoutine: (sourceRoutineId: string) =>
      heard(() =>
        result.current.routine.mutateAsync({ sourceRoutineId, targetClientId: clientId, routineName: "New" }),
      ),
  };
}

const loseResponse = (path: string) =>
  platform.control.fault({ method: "POST", path, times: 1, drop: "response" });

test("after a lost response the copy is found with its program's id; assigning the plan again creates another copy", async () => {
  const { giveProgram, giveRoutine } = coach();
  const before = await plansOf();
  await loseResponse("/programs/:id/assign");
  const programId = (await giveProgram("program-public"))?.programId;
  expect([...(await plansOf())].filter((id) => !before.has(id))).toEqual([programId]);

  await loseResponse("/routines/assign");
  await giveRoutine("program-public-day-1");
  expect((await plansOf()).size).toBe(before.size + 2);
  await giveProgram("program-public");
  await giveRoutine("program-public-day-1");
  expect((await plansOf()).size).toBe(before.size + 4);
});

test("a request that never arrived isn't matched with the copy of another plan", async () => {
  const { giveProgram } = coach();
  const before = await plansOf();
  await platform.control.fault({ method: "POST", path: "/programs/:id/assign", times: 1, drop: "request" });
  expect(await giveProgram("program-public")).toBeNull();
  await giveProgram("program-sara-start");
  await giveProgram("program-public");
  expect((await plansOf()).size).toBe(before.size + 2);
});

test.each([
  ["once if it is unchanged", "For you", 100, ["For you 100"]],
  ["once, renamed, if the title was edited", "Cellar", 100, ["Cellar 100"]],
  ["twice if it was corrected", "For you", 60, ["For you 100", "For you 60"]],
])(
  "after a lost response, a program that is assigned again is there %s",
  async (_, title, weight, copies) => {
    const firstRow = (routine: Routine | null | undefined) => asArray(routine?.exercises)[0];
    const plan = async (kg: number) => {
      const row = firstRow(unwrap(await repository.getRoutine("program-sara-start-day-1")));
      await repository.updateExerciseSet(row?.id ?? "", row?.setRows?.[0]?.id ?? "", { weight: kg });
    };
    // The client already has a copy that equals the corrected plan.
    await plan(60);
    await coach().giveProgram("program-sara-start");
    const before = await plansOf();
    const { openSheet, giveProgram } = coach();
    await plan(100);
    await openSheet("program-sara-start");
    await loseResponse("/programs/:id/assign");
    // The client's plans can't be fetched either, to check whether the copy has arrived.
    await platform.control.fault({ method: "GET", path: "/routines", drop: "request" });
    expect(await giveProgram("program-sara-start")).toBeNull();
    await platform.control.clearFaults();

    await plan(weight);
    expect(await giveProgram("program-sara-start", title)).not.toBeNull();
    const days = asArray(await repository.listRoutines({ assignedToId: clientId }));
    const titles = new Map(asArray(await repository.listPrograms()).map((one) => [one.id, one.title]));
    const given = days.filter(
      ({ programId, orderInProgram }) => !before.has(programId ?? "") && !orderInProgram,
    );
    expect(
      given.map((day) => `${titles.get(day.programId ?? "")} ${firstRow(day)?.setRows?.[0]?.weight}`).sort(),
    ).toEqual(copies);
  },
);

test("assigning a program waits for edits in flight", async () => {
  const dayId = "program-sara-start-day-1";
  const weightsIn = (routine: Routine | null | undefined) =>
    asArray(asArray(routine?.exercises)[0]?.setRows).map(({ weight }) => weight);
  const [row] = asArray(unwrap(await repository.getRoutine(dayId))?.exercises);
  const { wrapper } = withCache();
  const { result } = renderHook(() => ({ edit: useUpdateSet(dayId), give: useAssignProgram() }), { wrapper });

  await platform.control.fault({ method: "PATCH", path: "/routine-exercises/*", delay: 200 });
  await act(async () => {
    for (const { id: setId = "" } of asArray(row?.setRows))
      void result.current.edit.mutateAsync({
        routineExerciseId: row?.id ?? "",
        setId,
        body: { weight: 42.5 },
      });
    await result.current.give.mutateAsync({ programId: "program-sara-start", clientId, title: "For you" });
  });
  const [given] = asArray(await repository.listRoutines({ assignedToId: clientId }))
    .filter(({ programId }) => programId !== "program-jonas")
    .sort((a, b) => localizedName(a.name).localeCompare(localizedName(b.name)));
  expect(weightsIn(given)).toEqual([42.5, 42.5, 42.5]);
});
