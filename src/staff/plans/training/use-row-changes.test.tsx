import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { authClient } from "@/data/server/auth-client";
import { routineExercises } from "@/data/server/endpoints/routine-exercises";
import { routines } from "@/data/server/endpoints/routines";
import { unwrap } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import type { RoutineExercise } from "@/domain/training/records";
import { orderRowsWithSupersets } from "@/domain/training/superset-blocks";
import type { PendingRow } from "@/hooks/training/routine-cache";
import { useRoutine } from "@/hooks/training/routines";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { DEMO_PASSWORD as password } from "../../../../dev-platform/demo/accounts";
import { InApp } from "../../../../test/InApp";
import { runningPlatform } from "../../../../test/running-platform";
import type { RowHandlers } from "./RoutineExerciseRow";
import { useRowChanges } from "./use-row-changes";

const platform = runningPlatform();
const SQUAT = { id: "exercise-dumbbell-goblet-squat" };

/** The editor's state for a workout with `count` exercises. Those at the `linked` positions form a superset. */
async function edited(count: number, linked: readonly number[] = []) {
  await authClient.signIn.username({ username: "mia", password });
  const routineId = unwrap(await routines.create({ name: "Legs" }))?.id ?? "";
  if (count > 0) await routines.addExercises(routineId, { exerciseIds: Array(count).fill(SQUAT.id) });
  const made = recordsIn(unwrap(await routines.get(routineId))?.exercises);
  const routineExerciseIds = linked.flatMap((place) => made[place]?.id ?? []);
  if (linked.length > 0) await routineExercises.superset({ routineExerciseIds });
  const client = createAppQueryClient();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>
      <InApp>{children}</InApp>
    </QueryClientProvider>
  );
  const { result } = renderHook(
    () => {
      const rows: PendingRow[] = recordsIn(unwrap(useRoutine(routineId).data)?.exercises);
      return { rows, changes: useRowChanges(routineId, rows) };
    },
    { wrapper },
  );
  await waitFor(() => expect(result.current.rows).toHaveLength(count));
  return {
    routineId,
    rows: () => result.current.rows,
    idOf: (index: number) => result.current.rows[index]?.id ?? "",
    changes: () => result.current.changes,
  };
}

beforeEach(() => platform.control.reset());

test("an added exercise stays expanded, with the same key, when the server replaces its temporary id", async () => {
  const { rows, idOf, changes } = await edited(1);
  await platform.control.fault({ path: "/routines/*/exercises/bulk", delay: 500 });
  act(() => changes().openPicker());
  act(() => changes().pick([SQUAT]));
  await waitFor(() => expect(rows()[1]?.pending).toBe(true));
  const [early, key] = [idOf(1), changes().stableIdOf(idOf(1))];
  act(() => changes().handlers.onToggle(early));
  await waitFor(() => expect(rows()[1]?.pending).toBeUndefined());
  expect(idOf(1)).not.toBe(early);
  expect(changes().stableIdOf(idOf(1))).toBe(key);
  expect(rows().map(changes().isExpanded)).toEqual([false, true]);
});

test("a removed exercise no longer counts as the first of a superset, nor as an expanded one", async () => {
  const { rows, idOf, changes } = await edited(3);
  act(() => changes().handlers.onToggle(idOf(0)));
  act(() => changes().handlers.onSuperset(idOf(0), false));
  act(() => changes().handlers.onDelete(idOf(0)));
  await waitFor(() => expect(rows()).toHaveLength(2));
  act(() => changes().handlers.onToggle(idOf(0)));
  act(() => changes().toggleAll());
  expect(rows().map(changes().isExpanded)).toEqual([true, true]);

  const others = [idOf(0), idOf(1)];
  for (const id of others) act(() => changes().handlers.onSuperset(id, false));
  await waitFor(async () => {
    const [asked] = await platform.control.requests({ path: "/routine-exercises/superset" });
    expect(asked).toMatchObject({ status: 200, body: { routineExerciseIds: others } });
  });
});

/** The exercises as letters, by their original positions; in capitals for a superset. */
const inLetters = (first: readonly string[], rows: readonly RoutineExercise[]) =>
  rows
    .map(({ id = "", supersetGroupId }) => {
      const letter = "abcd"[first.indexOf(id)] ?? "?";
      return supersetGroupId ? letter.toUpperCase() : letter;
    })
    .join("");

test.each([
  ["a link over two others", { linked: [], taps: [0, 3], isRefused: false }, "ADbc"],
  ["one that is refused", { linked: [], taps: [0, 3], isRefused: true }, "adbc"],
  ["the middle one of three taken out", { linked: [0, 1, 2], taps: [1], isRefused: false }, "ACbd"],
])("the exercises are stored in the order that the editor shows: %s", async (_, edit, expected) => {
  const { rows, changes, routineId } = await edited(4, edit.linked);
  const ids = rows().map(({ id = "" }) => id);
  if (edit.isRefused) await platform.control.fault({ path: "/routine-exercises/superset", status: 500 });
  for (const place of edit.taps)
    act(() => changes().handlers.onSuperset(ids[place] ?? "", edit.linked.length > 0));
  await act(async () => void (await changes().areStored()));
  const stored = recordsIn(unwrap(await routines.get(routineId))?.exercises);
  expect(inLetters(ids, stored)).toBe(expected);
  await waitFor(() => expect(inLetters(ids, orderRowsWithSupersets(rows()))).toBe(expected));
});

test.each<[string, (handlers: RowHandlers, ids: [string, string], setId: string, step: 0 | 1) => unknown]>([
  ["its sets", ({ onUpdateSet }, [id], setId, step) => onUpdateSet(id, setId, { reps: step })],
  ["its note", ({ onUpdate }, [id], _, step) => onUpdate(id, { note: `${step}` })],
  ["its superset", ({ onSuperset }, ids, _, step) => onSuperset(ids[step], false)],
])("an exercise can be removed while changes of %s are in flight", async (_, edit) => {
  const { rows, idOf, changes } = await edited(3);
  for (const path of ["/routine-exercises/*", "/routine-exercises/*/sets/*", "/routines/*/exercises/order"])
    await platform.control.fault({ path, delay: 300 });
  const [last, setId = ""] = [idOf(2), rows()[2]?.setRows?.[0]?.id];
  for (const step of [0, 1] as const) act(() => void edit(changes().handlers, [last, idOf(0)], setId, step));
  act(() => changes().handlers.onDelete(last));
  await act(async () => expect(await changes().areStored()).toBe(true));
  expect(rows()).toHaveLength(2);
});

test("an exercise can be removed while another one's removal is in flight", async () => {
  const { idOf, changes } = await edited(3);
  const removal = { method: "DELETE", path: "/routine-exercises/*" };
  await platform.control.fault({ ...removal, delay: 3000, times: 1 });
  for (const id of [idOf(0), idOf(1)]) act(() => changes().handlers.onDelete(id));
  const answers = async () => (await platform.control.requests(removal)).map(({ status }) => status);
  await waitFor(async () => expect(await answers()).toEqual([null, 200]));
});

test("a superset that is broken again at once stays broken, although linking takes longer", async () => {
  const { rows, changes, routineId } = await edited(3);
  const [first = "", , last = ""] = rows().map(({ id }) => id);
  await platform.control.fault({ path: "/routines/*/exercises/order", delay: 500 });
  for (const id of [first, last]) act(() => changes().handlers.onSuperset(id, false));
  await waitFor(() => expect(rows().some(({ supersetGroupId }) => supersetGroupId)).toBe(true));
  act(() => changes().handlers.onSuperset(last, true));
  await act(async () => void (await changes().areStored()));
  const stored = recordsIn(unwrap(await routines.get(routineId))?.exercises);
  expect(stored.find(({ id }) => id === last)?.supersetGroupId).toBeNull();
});

test("`storeOrder` puts the exercises of a superset together if they were stored apart", async () => {
  const { rows, changes, routineId } = await edited(3, [0, 2]);
  const ids = rows().map(({ id = "" }) => id);
  await act(async () => void (await changes().storeOrder()));
  expect(inLetters(ids, recordsIn(unwrap(await routines.get(routineId))?.exercises))).toBe("ACb");
});
