import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { authClient } from "@/data/server/auth-client";
import { asArray, unwrap } from "@/domain/replies";
import type { Routine } from "@/domain/training/records";
import { repsLabel, setCountOf } from "@/domain/training/row-summary";
import { supersetLettersOf } from "@/domain/training/superset-links";
import { useProgram, usePrograms } from "@/hooks/training/programs";
import { I18nProvider } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useDayChanges } from "./use-day-changes";

const platform = runningPlatform();
const failed = jest.spyOn(toast, "error").mockReturnValue("");
jest.spyOn(toast, "success").mockReturnValue("");

beforeEach(async () => {
  failed.mockClear();
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
});

/** The first day of Mia's program in its editor. */
async function edited() {
  const { wrapper: Cache } = withCache();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <I18nProvider>
      <Cache>{children}</Cache>
    </I18nProvider>
  );
  const { result } = renderHook(
    () => {
      const programId = asArray(usePrograms().data)[0]?.id ?? "";
      const days = unwrap(useProgram(programId).data)?.routines ?? [];
      return { days, ...useDayChanges(programId, days[0]?.id ?? "") };
    },
    { wrapper },
  );
  await waitFor(() => expect(result.current.rows.length).toBeGreaterThan(2));
  return result;
}

const change = (run: () => Promise<unknown>) => act(async () => void (await run()));
const isKnown = ({ supersetGroupId }: { supersetGroupId?: string | null }) =>
  !supersetGroupId?.startsWith("temp-");

test("sets that were only saved in part are complete after a retry", async () => {
  const day = await edited();
  const row = () => day.current.rows[0] ?? {};
  const wanted = { restSeconds: 45, setCount: 5, reps: 7 };
  await platform.control.fault({ method: "POST", path: "/routine-exercises/*", times: 1, status: 500 });
  const opened = row();
  await change(() => day.current.saveSets(opened, wanted));
  expect(failed).toHaveBeenCalledTimes(1);
  // The rest is sent even with its original value, as the first try had stored another one.
  await change(() => day.current.saveSets(opened, { ...wanted, restSeconds: opened.restSeconds }));
  expect(failed).toHaveBeenCalledTimes(1);
  await waitFor(() =>
    expect([setCountOf(row()), repsLabel(row()), row().restSeconds]).toEqual([5, "7", opened.restSeconds]),
  );
});

test("if the rows can't be refetched after a link, the next link still extends the same superset", async () => {
  const day = await edited();
  const [first, second] = day.current.rows.map(({ id = "" }) => id);
  const isPaired = () => supersetLettersOf(day.current.rows).slice(0, 3).join("");
  const before = isPaired();
  expect(before).toBe("");
  await platform.control.fault({ method: "GET", path: "/routines/:id", status: 500 });
  await change(() => day.current.toggleSuperset(first ?? ""));
  expect(day.current.rows.every(isKnown)).toBe(false);
  await platform.control.clearFaults();
  await change(() => day.current.toggleSuperset(second ?? ""));
  await waitFor(() => expect(isPaired()).toBe("AAA"));
  expect(day.current.rows.every(isKnown)).toBe(true);
  expect(failed).not.toHaveBeenCalled();
});

test("rows can be linked although one just added can't be refetched, and with that one as soon as it can", async () => {
  const day = await edited();
  const [first = "", above = ""] = [0, -1].map((place) => day.current.rows.at(place)?.id);
  await platform.control.fault({ method: "GET", path: "/routines/:id", status: 500 });
  await change(() => day.current.addExercises([{ id: "exercise-plank" }]));
  expect(day.current.rows.at(-1)?.pending).toBe(true);
  await change(() => day.current.toggleSuperset(first));
  expect(supersetLettersOf(day.current.rows).slice(0, 2)).toEqual(["A", "A"]);
  await platform.control.clearFaults();
  await change(() => day.current.toggleSuperset(above));
  expect(failed).not.toHaveBeenCalled();
  await waitFor(() => expect(supersetLettersOf(day.current.rows).slice(-2)).toEqual(["B", "B"]));
});

test("a replaced exercise shows before the rows have been refetched", async () => {
  const day = await edited();
  await platform.control.fault({ method: "GET", path: "/routines/:id", status: 500 });
  await change(() => day.current.replaceExercise(day.current.rows[0] ?? {}, { id: "exercise-plank" }));
  expect(day.current.rows[0]?.exerciseId).toBe("exercise-plank");
});

test("a copy whose response got lost is found instead of being created again", async () => {
  const day = await edited();
  const count = day.current.days.length;
  await platform.control.fault({ method: "POST", path: "/routines/*", times: 1, drop: "response" });
  let copyId: string | null = "";
  await change(async () => {
    copyId = await day.current.duplicate("Day 1 copy");
  });
  expect(failed).not.toHaveBeenCalled();
  await waitFor(() => expect(day.current.days).toHaveLength(count + 1));
  expect((day.current.days as Routine[]).find(({ id }) => id === copyId)?.name).toBe("Day 1 copy");
});

test.each([
  ["that is refused can be added again", { status: 503 }, false],
  ["whose response got lost is found, and added once", { drop: "response" }, true],
] as const)("a choice of exercises %s", async (_, fault, isOver) => {
  const day = await edited();
  const count = day.current.rows.length;
  await platform.control.fault({ method: "POST", path: "/routines/:id/exercises/bulk", times: 1, ...fault });
  const add = () => day.current.addExercises([{ id: "exercise-plank" }, { id: "exercise-deadlift" }]);
  await change(async () => expect(await add()).toBe(isOver));
  expect(failed).toHaveBeenCalledTimes(isOver ? 0 : 1);
  if (!isOver) await change(add);
  await waitFor(() => expect(day.current.rows).toHaveLength(count + 2));
});
