import * as stores from "@/data/device/stores";
import { saveWorkoutDraft } from "@/data/device/workout-drafts";
import { buildSessionExercises, type SessionRoutine } from "@/domain/training/session";
import { withSetChanged } from "@/domain/training/session-edits";
import { OtherTabError } from "@/platform/storage/other-tab-error";
import { beginSession } from "./session-draft";

const routine: SessionRoutine = {
  id: "legs",
  dayOfWeek: 2,
  exercises: [{ id: "row-1", exerciseId: "squat", sets: 2, reps: 8, weightKg: 60 }],
};
const clockAt = (day: number, hour: number, minute = 0) => {
  const moment = new Date(2026, 4, day, hour, minute).getTime();
  jest.spyOn(Date, "now").mockReturnValue(moment);
  return moment;
};
const keep = (startedAt: number, isDone: boolean, dateIso = "2026-05-01") =>
  saveWorkoutDraft({
    clientId: "ann",
    routineId: "legs",
    dayOfWeek: 2,
    dateIso,
    draft: {
      startedAt,
      exercises: withSetChanged(buildSessionExercises(routine), "row-1", 0, {
        weightKg: "72.5",
        weight: "72.5",
        completed: isDone,
      }),
    },
  });
const begun = async () => {
  const { exercises, ...session } = await beginSession({ clientId: "ann", routine });
  return { ...session, first: exercises[0]?.setRows[0] };
};

afterEach(() => jest.restoreAllMocks());

test("the timer continues if a set was done, and otherwise starts anew", async () => {
  const morning = clockAt(1, 8);
  await keep(morning, false);
  const evening = clockAt(1, 19);
  expect(await begun()).toMatchObject({ startedAt: evening, first: { weightKg: "72.5", completed: false } });
  await keep(morning, true);
  expect(await begun()).toMatchObject({
    startedAt: morning,
    // Older versions didn't store the time of the last set: the draft's last change is used instead.
    lastTickAt: evening,
    first: { weightKg: "72.5", completed: true },
  });
});

test("after midnight a workout keeps its day", async () => {
  const late = clockAt(3, 23, 40);
  await keep(late, true, "2026-05-03");
  clockAt(4, 0, 20);
  expect(await begun()).toMatchObject({
    startedAt: late,
    dateIso: "2026-05-03",
    first: { completed: true },
  });
});

test("if the phone's clock was ahead at the start, the timer starts from now", async () => {
  await keep(clockAt(7, 9), true, "2026-05-07");
  const morning = clockAt(6, 8);
  expect(await begun()).toMatchObject({ startedAt: morning, first: { completed: true } });
});

test("a workout starts even if its draft can't be read", async () => {
  const start = clockAt(9, 18);
  jest.spyOn(stores, "keys").mockRejectedValue(new Error("locked"));
  expect(await begun()).toMatchObject({ startedAt: start, first: { weightKg: "60", completed: false } });
});

test("a workout that couldn't be stored continues, as in a second browser tab", async () => {
  const start = clockAt(11, 18);
  jest.spyOn(stores, "set").mockRejectedValueOnce(new OtherTabError());
  await expect(keep(start, true, "2026-05-11")).rejects.toThrow(OtherTabError);
  jest.spyOn(stores, "keys").mockRejectedValue(new OtherTabError());
  expect(await begun()).toMatchObject({ startedAt: start, first: { weightKg: "72.5", completed: true } });
});
