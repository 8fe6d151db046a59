import { act, renderHook, waitFor } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { programs } from "@/data/server/endpoints/programs";
import { queryKeys } from "@/data/server/query-keys";
import { asArray, unwrap } from "@/domain/replies";
import type { Routine } from "@/domain/training/records";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useInfiniteExercises, useInfiniteSearchExercises } from "./exercises";
import { programRepository } from "./program-repository";
import { useDeleteProgram, useProgram, usePrograms, useShareProgram, useUpdateProgram } from "./programs";
import { useAddRoutineExercises, useReorderRoutineExercises, useUpdateRoutineExercise } from "./routine-rows";
import { useDeleteRoutine, useRoutine, useSaveRoutine } from "./routines";

const platform = runningPlatform();

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
});

test("a refused deletion of a day is rolled back; the rename of another day stays", async () => {
  const { client, wrapper } = withCache();
  const { result } = renderHook(
    () => {
      const list = usePrograms({ limit: 50 });
      const id = asArray(list.data)[0]?.id;
      return {
        id,
        list,
        program: useProgram(id),
        save: useSaveRoutine(),
        remove: useDeleteRoutine(),
        removeProgram: useDeleteProgram(),
      };
    },
    { wrapper },
  );
  const days = () => unwrap(result.current.program.data)?.routines ?? [];
  const names = () => days().map(({ name }) => name);
  await waitFor(() => expect(names()).toEqual(["Day 1", "Day 2", "Day 3"]));
  const [first, second] = days();

  await act(
    async () =>
      void (await platform.control.fault({
        method: "DELETE",
        path: "/routines/:id",
        hold: true,
        status: 403,
      })),
  );
  act(() => result.current.remove.mutate(first?.id ?? ""));
  await waitFor(() => expect(names()).toEqual(["Day 2", "Day 3"]));
  await act(
    async () => void (await result.current.save.mutateAsync({ id: second?.id, body: { name: "Legs" } })),
  );
  await waitFor(() => expect(names()).toEqual(["Legs", "Day 3"]));
  await act(() => platform.control.clearFaults());
  await waitFor(() => expect(names()).toEqual(["Day 1", "Legs", "Day 3"]));

  const id = result.current.id ?? "";
  await act(async () => void (await result.current.removeProgram.mutateAsync(id)));
  expect(asArray(result.current.list.data).some((program) => program.id === id)).toBe(false);
  expect(client.getQueryData(queryKeys.program(id))).toBeUndefined();
});

test("a program that was published despite a lost response is shown as public", async () => {
  const { wrapper } = withCache();
  const id = "program-mia";
  const { result } = renderHook(() => ({ program: useProgram(id), share: useShareProgram() }), { wrapper });
  const visibility = () => unwrap(result.current.program.data)?.visibility;
  await waitFor(() => expect(visibility()).toBe("private"));
  await platform.control.fault({ method: "PATCH", path: "/programs/:id", times: 1, drop: "response" });
  const sharing = result.current.share.mutateAsync({ id, visibility: "public" });
  await act(() => expect(sharing).rejects.toThrow());
  await waitFor(() => expect(visibility()).toBe("public"));
});

test("a program's new cover shows before the refetch", async () => {
  const { wrapper } = withCache();
  const { result } = renderHook(
    () => {
      const id = asArray(usePrograms({ limit: 50 }).data)[0]?.id;
      return { id, program: useProgram(id), update: useUpdateProgram() };
    },
    { wrapper },
  );
  await waitFor(() => expect(unwrap(result.current.program.data)?.routines).toHaveLength(3));
  await platform.control.fault({ method: "GET", path: "/programs/:id", hold: true });
  const { id = "", update } = result.current;
  await act(async () => void (await update.mutateAsync({ id, body: { coverImage: "rope" } })));
  await waitFor(() => expect(unwrap(result.current.program.data)?.coverImage).toBe("rope"));
  await act(() => platform.control.clearFaults());
});

test("a program's new title shows at once, and a program made meanwhile joins it in the list", async () => {
  const { wrapper } = withCache();
  const id = "program-mia";
  const { result } = renderHook(
    () => ({ list: usePrograms({ limit: 50 }), program: useProgram(id), update: useUpdateProgram() }),
    { wrapper },
  );
  const titles = () => [
    unwrap(result.current.program.data)?.title,
    asArray(result.current.list.data).find((program) => program.id === id)?.title,
  ];
  await waitFor(() => expect(titles()).not.toContain(undefined));
  await platform.control.fault({ method: "PATCH", path: "/programs/:id", hold: true });
  const saving = result.current.update.mutateAsync({ id, body: { title: "Autumn" } });
  await waitFor(() => expect(titles()).toEqual(["Autumn", "Autumn"]));
  await programRepository.createProgram({ title: "Winter" });
  await act(async () => void (await result.current.list.refetch()));
  const listed = () => asArray(result.current.list.data).map(({ title }) => title);
  await waitFor(() => expect(listed()).toEqual(expect.arrayContaining(["Autumn", "Winter"])));
  await platform.control.clearFaults();
  await act(async () => void (await saving));
});

test("of two titles, the later one is stored, even if the first takes longer to arrive", async () => {
  const id = "program-mia";
  const { result } = renderHook(() => useUpdateProgram(), withCache());
  const send = programs.update;
  jest.spyOn(programs, "update").mockImplementationOnce(async (...request) => {
    await new Promise((late) => setTimeout(late, 200));
    return send(...request);
  });
  const save = (title: string) => result.current.mutateAsync({ id, body: { title } });
  await act(() => Promise.all([save("Summer"), save("Summer plan")]));
  const stored = (await platform.control.records("programs")).find((one) => one.id === id);
  expect(stored).toMatchObject({ title: "Summer plan" });
});

test("a program can be deleted while its titles are being saved", async () => {
  const id = "program-mia";
  const { result } = renderHook(() => [useUpdateProgram(), useDeleteProgram()] as const, withCache());
  const [update, remove] = result.current;
  await platform.control.fault({ method: "PATCH", path: "/programs/:id", delay: 200 });
  const save = (title: string) => update.mutateAsync({ id, body: { title } });
  await act(() => Promise.all([save("Summer"), save("Summer plan"), remove.mutateAsync(id)]));
  expect((await platform.control.records("programs")).some((one) => one.id === id)).toBe(false);
});

test("a routine's new description shows at once, for an editor that is opened again", async () => {
  const { wrapper } = withCache();
  const program = unwrap(await programRepository.getProgram("program-mia"));
  const id = program?.routines?.[0]?.id ?? "";
  const { result } = renderHook(() => ({ routine: useRoutine(id), save: useSaveRoutine() }), { wrapper });
  const routine = () => unwrap(result.current.routine.data);
  await waitFor(() => expect(routine()).toBeTruthy());
  await platform.control.fault({ method: "PUT", path: "/routines/:id", hold: true });
  const saving = result.current.save.mutateAsync({ id, body: { description: "Slowly." } });
  await waitFor(() => expect(routine()?.description).toBe("Slowly."));
  await platform.control.clearFaults();
  await act(async () => void (await saving));
});

test("a routine's rows are updated optimistically", async () => {
  const { wrapper } = withCache();
  const program = unwrap(await programRepository.getProgram("program-mia"));
  const id = program?.routines?.[0]?.id ?? "";
  const { result } = renderHook(
    () => ({
      routine: useRoutine(id),
      add: useAddRoutineExercises(),
      order: useReorderRoutineExercises(id),
      update: useUpdateRoutineExercise(id),
    }),
    { wrapper },
  );
  const rows = () => unwrap(result.current.routine.data)?.exercises ?? [];
  await waitFor(() => expect(rows()).not.toHaveLength(0));
  const before = rows().map((row) => row.id ?? "");
  const exercise = rows()[0]?.exercise ?? {};
  const order = [...before].reverse();
  const { add, order: reorder, update } = result.current;
  await act(
    async () => void (await platform.control.fault({ path: "/routines/:id/exercises/bulk", hold: true })),
  );
  act(() => {
    add.mutate({ routineId: id, exerciseIds: [exercise.id ?? ""], exercises: [exercise] });
    reorder.mutate(order);
    update.mutate({ id: before[0] ?? "", body: { note: "slow", restSeconds: null } });
  });
  await waitFor(() => expect(rows()).toHaveLength(before.length + 1));
  expect(rows().map((row) => row.id)).toEqual([...order, expect.stringMatching(/^temp-re-\d+$/)]);
  expect(rows().at(-1)).toMatchObject({ pending: true, order: before.length, exercise });
  expect(rows().at(-2)).toMatchObject({ notes: "slow", restSeconds: null });
  await act(() => platform.control.clearFaults());
  await waitFor(() => expect(rows().some((row) => row.id?.startsWith("temp-"))).toBe(false));
  expect(rows()).toHaveLength(before.length + 1);
});

test("exercises whose response got lost aren't duplicated by a retry", async () => {
  const { wrapper } = withCache();
  const routineId = "program-mia-day-1";
  const { result } = renderHook(() => ({ routine: useRoutine(routineId), add: useAddRoutineExercises() }), {
    wrapper,
  });
  await waitFor(() => expect(result.current.routine.isSuccess).toBe(true));
  const add = (...exerciseIds: string[]) =>
    act(() =>
      result.current.add.mutateAsync({ routineId, exerciseIds }).then(
        () => "added",
        () => "failed",
      ),
    );
  const stored = async () => {
    const routines = (await platform.control.records("routines")) as Routine[];
    return routines.find(({ id }) => id === routineId)?.exercises?.map(({ exerciseId }) => exerciseId);
  };
  const before = (await stored()) ?? [];
  await platform.control.fault({ path: "/routines/:id/exercises/bulk", times: 1, drop: "response" });
  await platform.control.fault({ method: "GET", path: "/routines/:id", drop: "request" });
  expect(await add("exercise-plank", "exercise-pull-up")).toBe("failed");
  await act(() => platform.control.clearFaults());
  expect(await add("exercise-pull-up", "exercise-plank")).toBe("added");
  const added = [...before, "exercise-plank", "exercise-pull-up"];
  expect(await stored()).toEqual(added);
  // Adding the same one again is no retry any more.
  await add("exercise-plank");
  expect(await stored()).toEqual([...added, "exercise-plank"]);
});

test.each([
  ["the list, by the server's total", useInfiniteExercises, "/exercises"],
  ["the search, until a page isn't full", useInfiniteSearchExercises, "/exercises/search"],
] as const)("exercises come page by page: %s", async (_, useExercisePages, path) => {
  const { wrapper } = withCache();
  const { result } = renderHook(() => useExercisePages({ limit: 50 }), { wrapper });
  await waitFor(() => expect(result.current.isSuccess).toBe(true));
  while (result.current.hasNextPage) await act(async () => void (await result.current.fetchNextPage()));
  const pages = result.current.data?.pages ?? [];
  const ids = pages.flatMap((page) => asArray(page)).map((exercise) => exercise.id);
  expect(new Set(ids).size).toBe((await platform.control.records("exercises")).length);
  expect(await platform.control.requests({ path })).toHaveLength(pages.length);
});
