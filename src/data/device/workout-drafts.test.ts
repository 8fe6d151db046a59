import type { DraftExercise } from "@/domain/training/session";
import { writeLocalDataOwner } from "./data-owner";
import { enqueueOutbox, rememberSyncedServerId, removeOutbox } from "./outbox";
import { putRecord } from "./records";
import { clearWorkoutDraft, listDraftRoutineIds, loadWorkoutDraft, saveWorkoutDraft } from "./workout-drafts";

const [friday, saturday] = ["2026-05-01", "2026-05-02"];
const save = (key: string, place: { dateIso: string; routineId: string; dayOfWeek?: number }) =>
  saveWorkoutDraft({ ...place, draft: { exercises: [{ key } as DraftExercise], startedAt: 1 } });
const clockAt = (day: number, hour: number, minute = 0) =>
  jest.spyOn(Date, "now").mockReturnValue(new Date(2026, 4, day, hour, minute).getTime());

afterEach(() => jest.restoreAllMocks());

test("each day of a weekly workout keeps its own draft, and finishing one leaves the others", async () => {
  const place = { dateIso: friday, routineId: "weekly" };
  clockAt(1, 10);
  await save("squat", { ...place, dayOfWeek: 2 });
  clockAt(1, 11);
  await save("press", { ...place, dayOfWeek: 0 });
  const keyOn = async (dayOfWeek?: number) =>
    (await loadWorkoutDraft({ ...place, dayOfWeek }))?.exercises[0]?.key;
  expect([await keyOn(2), await keyOn(0), await keyOn(4), await keyOn()]).toEqual([
    "squat",
    "press",
    undefined,
    "press",
  ]);
  expect(await listDraftRoutineIds({ dateIso: friday })).toEqual(["weekly"]);
  const [longAgo, theDayBefore] = ["2026-04-29", "2026-04-30"];
  clockAt(1, 9);
  for (const dateIso of [longAgo, theDayBefore]) await save("row", { ...place, dateIso });
  clockAt(1, 11);
  await clearWorkoutDraft({ ...place, dayOfWeek: 0 });
  expect([await keyOn(0), await keyOn()]).toEqual([undefined, "squat"]);
  // Nobody can go on with what was begun days ago.
  const isKept = async (dateIso: string) => (await listDraftRoutineIds({ dateIso })).length > 0;
  expect([await isKept(longAgo), await isKept(theDayBefore)]).toEqual([false, true]);
});

test("a workout goes on past midnight under its own day, for three hours and unless a new one was begun", async () => {
  const tonight = { dateIso: saturday, routineId: "late" };
  clockAt(1, 23, 30);
  await save("row", { ...tonight, dateIso: friday });
  clockAt(2, 2, 30);
  expect(await loadWorkoutDraft(tonight)).toMatchObject({ dateIso: friday, exercises: [{ key: "row" }] });
  expect(await listDraftRoutineIds({ dateIso: saturday })).toEqual(["late"]);
  clockAt(2, 2, 31);
  expect(await loadWorkoutDraft(tonight)).toBeNull();
  clockAt(2, 1);
  await save("curl", tonight);
  expect(await loadWorkoutDraft(tonight)).toMatchObject({ dateIso: saturday, exercises: [{ key: "curl" }] });
});

test("the draft of a plan that was made without a connection is found and cleared under either id", async () => {
  const [here, there] = [
    { dateIso: friday, routineId: "local-routine-1", dayOfWeek: 0 },
    { dateIso: friday, routineId: "r1", dayOfWeek: 0 },
  ];
  clockAt(1, 10);
  await save("squat", here);
  await rememberSyncedServerId("local-routine-1", "r1");
  const keyIn = async (place: typeof here) => (await loadWorkoutDraft(place))?.exercises[0]?.key;
  expect([await keyIn(here), await keyIn(there)]).toEqual(["squat", "squat"]);
  expect(await listDraftRoutineIds({ dateIso: friday })).toEqual(
    expect.arrayContaining([here.routineId, "r1"]),
  );
  clockAt(1, 11);
  await save("press", there);
  expect([await keyIn(here), await keyIn(there)]).toEqual(["press", "press"]);
  await clearWorkoutDraft(there);
  expect([await keyIn(here), await keyIn(there)]).toEqual([undefined, undefined]);
});

test("a workout whose log is safe is over, even if the app was ended before its draft went", async () => {
  writeLocalDataOwner("ann");
  const place = { dateIso: friday, routineId: "quick" };
  clockAt(1, 10);
  const isOffered = async () => (await loadWorkoutDraft(place)) !== null;
  const finish = (entryId: string, workoutDate = "2026-05-01T10:00:00.000Z") =>
    saveWorkoutDraft({
      ...place,
      draft: { exercises: [{ key: "squat" } as DraftExercise], startedAt: 1, log: { entryId, workoutDate } },
    });
  await finish("e1");
  expect(await isOffered()).toBe(true);
  await enqueueOutbox({ id: "e1", type: "workoutLogs.create", body: {} });
  expect([await isOffered(), await listDraftRoutineIds({ dateIso: friday })]).toEqual([false, []]);
  await removeOutbox("e1", { serverId: "w1" });
  expect(await isOffered()).toBe(false);

  // Where the data stay on the phone, a log has no entry.
  await finish("e2", "2026-05-01T10:05:00.000Z");
  expect(await isOffered()).toBe(true);
  await putRecord("workoutLog", "here", { id: "here", workoutDate: "2026-05-01T10:05:00.000Z" });
  expect(await isOffered()).toBe(false);
});
