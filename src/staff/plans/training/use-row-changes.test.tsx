import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { authClient } from "@/data/server/auth-client";
import { routines } from "@/data/server/endpoints/routines";
import { unwrap } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import type { PendingRow } from "@/hooks/training/routine-cache";
import { useRoutine } from "@/hooks/training/routines";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { DEMO_PASSWORD as password } from "../../../../dev-platform/demo/accounts";
import { InApp } from "../../../../test/InApp";
import { runningPlatform } from "../../../../test/running-platform";
import { useRowChanges } from "./use-row-changes";

const platform = runningPlatform();
const SQUAT = { id: "exercise-dumbbell-goblet-squat" };

/** A workout with so many exercises, as its editor has it. */
async function edited(count: number) {
  await authClient.signIn.username({ username: "mia", password });
  const routineId = unwrap(await routines.create({ name: "Legs" }))?.id ?? "";
  if (count > 0) await routines.addExercises(routineId, { exerciseIds: Array(count).fill(SQUAT.id) });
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
    rows: () => result.current.rows,
    idOf: (index: number) => result.current.rows[index]?.id ?? "",
    changes: () => result.current.changes,
  };
}

beforeEach(() => platform.control.reset());

test("an exercise that is opened before the server has named it stays open, and the same row", async () => {
  const { rows, idOf, changes } = await edited(1);
  await platform.control.fault({ path: "/routines/*/exercises/bulk", delay: 500 });
  act(() => changes().openPicker());
  act(() => changes().pick([SQUAT]));
  await waitFor(() => expect(rows()[1]?.pending).toBe(true));
  const [early, key] = [idOf(1), changes().firstIdOf(idOf(1))];
  act(() => changes().handlers.onToggle(early));
  await waitFor(() => expect(rows()[1]?.pending).toBeUndefined());
  expect(idOf(1)).not.toBe(early);
  expect(changes().firstIdOf(idOf(1))).toBe(key);
  expect(rows().map(changes().isExpanded)).toEqual([false, true]);
});

test("an exercise that has gone waits for no partner, and isn't counted among the open ones", async () => {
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
