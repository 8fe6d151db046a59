import { act, renderHook, waitFor } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { routines } from "@/data/server/endpoints/routines";
import { asArray, unwrap } from "@/domain/replies";
import { setRowsOrLegacy } from "@/domain/training/planned-sets";
import type { SetRow } from "@/domain/training/records";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { savePlannedSets } from "./planned-sets";
import { useAddRoutineExercises, useDeleteRoutineExercise } from "./routine-rows";
import { useAddSet, useDeleteSet, useUpdateSet } from "./routine-sets";
import { useRoutine, useRoutines } from "./routines";

const platform = runningPlatform();
let routineId = "";
let rowId = "";

const stored = async () => unwrap(await routines.get(routineId))?.exercises?.[0];
const values = (sets: SetRow[] = []) => sets.map(({ weight, reps }) => `${weight}×${reps}`).join(" ");

/** A routine whose only row has three sets, planned as a list. */
beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  const made = unwrap(await routines.create({ name: "Legs" }));
  routineId = made?.id ?? "";
  const setTargets = [60, 55, 50].map((weightKg) => ({ weightKg, reps: 8 }));
  await routines.replaceExercises(routineId, {
    exercises: [{ exerciseId: "squat", sets: 3, notes: { setTargets } }],
  });
  rowId = (await stored())?.id ?? "";
});

test("sets planned as a list can be changed, removed and added to at once", async () => {
  const { wrapper } = withCache();
  const { result } = renderHook(
    () => ({
      routine: useRoutine(routineId),
      add: useAddSet(routineId),
      update: useUpdateSet(routineId),
      remove: useDeleteSet(routineId),
    }),
    { wrapper },
  );
  const row = () => unwrap(result.current.routine.data)?.exercises?.[0] ?? {};
  await waitFor(() => expect(values(setRowsOrLegacy(row()))).toBe("60×8 55×8 50×8"));
  const [first, second] = setRowsOrLegacy(row());
  const { add, update, remove } = result.current;
  const set = { routineExerciseId: rowId };
  act(() => {
    update.mutate({ ...set, setId: first?.id ?? "", body: { reps: 5 } });
    remove.mutate({ ...set, setId: second?.id ?? "" });
    add.mutate({ ...set });
    update.mutate({ ...set, setId: first?.id ?? "", body: { weight: 62.5 } });
  });
  const wanted = "62.5×5 50×8 50×8";
  await waitFor(() => expect(values(setRowsOrLegacy(row()))).toBe(wanted));
  await waitFor(() =>
    expect([result.current.add, result.current.update].every((one) => one.isSuccess)).toBe(true),
  );
  expect(values((await stored())?.setRows ?? [])).toBe(wanted);
  expect(row().setRows?.map(({ id }) => id)).toEqual((await stored())?.setRows?.map(({ id }) => id));
});

test("of sets planned as a list, an edit changes the right one while an earlier one is being removed", async () => {
  const { wrapper } = withCache();
  const { result } = renderHook(
    () => ({ update: useUpdateSet(routineId), remove: useDeleteSet(routineId) }),
    { wrapper },
  );
  const [first, second] = setRowsOrLegacy((await stored()) ?? {});
  const set = { routineExerciseId: rowId };
  await act(() =>
    Promise.all([
      result.current.remove.mutateAsync({ ...set, setId: first?.id ?? "" }),
      result.current.update.mutateAsync({ ...set, setId: second?.id ?? "", body: { reps: 5 } }),
    ]),
  );
  expect(values((await stored())?.setRows ?? [])).toBe("55×5 50×8");
});

test("a set whose response got lost isn't duplicated by a retry", async () => {
  const { wrapper } = withCache();
  const { result } = renderHook(() => ({ routine: useRoutine(routineId), add: useAddSet(routineId) }), {
    wrapper,
  });
  await waitFor(() => expect(result.current.routine.isSuccess).toBe(true));
  const add = () =>
    act(() =>
      result.current.add.mutateAsync({ routineExerciseId: rowId }).then(
        () => "added",
        () => "failed",
      ),
    );
  const count = async () => (await stored())?.setRows?.length;
  expect([await add(), await count()]).toEqual(["added", 4]);
  await platform.control.fault({ method: "POST", path: "/routine-exercises/*", times: 1, drop: "response" });
  // The routine can't be refetched either, so the screen doesn't show the set.
  await platform.control.fault({ method: "GET", path: "/routines/:id", drop: "request" });
  expect(await add()).toBe("failed");
  await act(() => platform.control.clearFaults());
  expect([await add(), await count()]).toEqual(["added", 5]);
  expect([await add(), await count()]).toEqual(["added", 6]);
  const shown = unwrap(result.current.routine.data)?.exercises?.[0]?.setRows;
  expect(shown?.map(({ id }) => id)).toEqual((await stored())?.setRows?.map(({ id }) => id));
});

test("edits of rows and sets also update the cached lists, from which a workout may start", async () => {
  const { wrapper } = withCache();
  const { result } = renderHook(
    () => ({
      list: useRoutines({ limit: 40 }),
      add: useAddRoutineExercises(),
      update: useUpdateSet(routineId),
      remove: useDeleteRoutineExercise(routineId),
    }),
    { wrapper },
  );
  const rows = () =>
    asArray(asArray(result.current.list.data).find(({ id }) => id === routineId)?.exercises).map((row) => [
      row.exerciseId,
      values(setRowsOrLegacy(row)),
    ]);
  await waitFor(() => expect(rows()).toEqual([["squat", "60×8 55×8 50×8"]]));
  const [first] = setRowsOrLegacy((await stored()) ?? {});
  const set = { routineExerciseId: rowId, setId: first?.id ?? "" };
  await act(() => result.current.update.mutateAsync({ ...set, body: { weight: 62.5 } }));
  await waitFor(() => expect(rows()).toEqual([["squat", "62.5×8 55×8 50×8"]]));
  await act(() => result.current.add.mutateAsync({ routineId, exerciseIds: ["plank"] }));
  await act(() => result.current.remove.mutateAsync(rowId));
  await waitFor(() => expect(rows()).toEqual([["plank", "null×10 null×10 null×10"]]));
});

test.each(["request", "response"] as const)(
  "a row ends with exactly the sets saved, though each kind of %s breaks once",
  async (drop) => {
    const wanted = [
      { weight: 70, reps: 5 },
      { weight: null, reps: 12 },
      { weight: 40, reps: 10 },
      { weight: 40, reps: 6 },
    ];
    for (const sets of [wanted, wanted.slice(1, 3)]) {
      for (const method of ["POST", "PATCH", "DELETE"])
        await platform.control.fault({ method, path: "/routine-exercises/*", times: 1, drop });
      const isSaved = () =>
        savePlannedSets(routineId, rowId, sets).then(
          () => true,
          () => false,
        );
      expect(await isSaved()).toBe(false);
      while (!(await isSaved()));
      expect(values((await stored())?.setRows ?? [])).toBe(values(sets));
      await platform.control.clearFaults();
    }
  },
);

test("the sets of a row are updated in parallel, and an error is thrown only when all requests have ended", async () => {
  await savePlannedSets(routineId, rowId, [{ reps: 8 }, { reps: 8 }, { reps: 8 }]);
  await platform.control.clearRequests();
  const sets = { method: "PATCH", path: "/routine-exercises/*" };
  await platform.control.fault({ ...sets, status: 500, times: 1 });
  await platform.control.fault({ ...sets, hold: true });
  const ended = jest.fn();
  const wanted = [{ reps: 5 }, { reps: 5 }, { reps: 5 }, { reps: 5 }];
  const saving = savePlannedSets(routineId, rowId, wanted).catch(ended);
  const answers = async () => (await platform.control.requests(sets)).map(({ status }) => status);
  await waitFor(async () => expect(await answers()).toEqual([500, null, null]));
  expect(ended).not.toHaveBeenCalled();
  await platform.control.clearFaults();
  await saving;
  expect(ended).toHaveBeenCalledTimes(1);
  await savePlannedSets(routineId, rowId, wanted);
  expect((await stored())?.setRows?.map(({ reps }) => reps)).toEqual([5, 5, 5, 5]);
});
