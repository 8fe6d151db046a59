import type { DraftExercise } from "@/domain/training/session";
import { askBeforeUnload } from "@/platform/browser-back";
import * as database from "@/platform/storage/database";
import { OtherTabError } from "@/platform/storage/other-tab-error";
import { writeLocalDataOwner } from "./data-owner";
import { enqueueOutbox, rememberSyncedServerId, removeOutbox } from "./outbox";
import { putRecord } from "./records";
import * as stores from "./stores";
import {
  clearWorkoutDraft,
  listDraftRoutineIds,
  loadWorkoutDraft,
  saveWorkoutDraft,
  takeForgottenDrafts,
  type WorkoutDraft,
} from "./workout-drafts";

jest.mock("@/platform/browser-back", () => ({ askBeforeUnload: jest.fn() }));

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
  const longAgo = "2026-04-29";
  clockAt(1, 9);
  await save("row", { dateIso: longAgo, routineId: "of long ago" });
  await save("row", { dateIso: "2026-04-30", routineId: "of the day before" });
  clockAt(1, 11);
  await clearWorkoutDraft({ ...place, dayOfWeek: 0 });
  expect([await keyOn(0), await keyOn()]).toEqual([undefined, "squat"]);
  // The draft of long ago was deleted, too: it can't be resumed any more.
  expect(await listDraftRoutineIds({ dateIso: longAgo })).toEqual(["weekly", "of the day before"]);
});

test("after midnight, a workout continues under its own day for three hours, unless a new one was begun", async () => {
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

test("the draft of a routine created offline is found and cleared by its local and its server id", async () => {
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

test("a workout whose log is queued, sent or stored isn't offered again, even if its draft is still there", async () => {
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

  // In device-only mode, a log has no queue entry.
  await finish("e2", "2026-05-01T10:05:00.000Z");
  expect(await isOffered()).toBe(true);
  await putRecord("workoutLog", "here", { id: "here", workoutDate: "2026-05-01T10:05:00.000Z" });
  expect(await isOffered()).toBe(false);
});

test("a workout begun while the clock was a day ahead can be continued once the clock is right", async () => {
  const place = { clientId: "traveller", dateIso: friday, routineId: "early" };
  clockAt(2, 4);
  await save("press", { ...place, dateIso: saturday });
  clockAt(1, 8);
  expect(await loadWorkoutDraft(place)).toMatchObject({ dateIso: saturday, exercises: [{ key: "press" }] });
  expect(await listDraftRoutineIds(place)).toEqual(["early"]);
});

describe("a workout that was never finished", () => {
  const monday = "2026-05-04";
  const exercises = (completed: boolean) => [{ setRows: [{ completed }] } as unknown as DraftExercise];
  const keep = (routineId: string, draft: Partial<WorkoutDraft> = {}, dateIso = friday) =>
    saveWorkoutDraft({
      clientId: "bea",
      dateIso,
      routineId,
      draft: { exercises: exercises(true), startedAt: 1, ...draft },
    });
  const forgotten = async (dateIso = monday) =>
    (await takeForgottenDrafts({ clientId: "bea", dateIso })).map(({ routineId }) => routineId);
  beforeEach(() => {
    writeLocalDataOwner("bea");
  });

  test("is listed from the next day on, latest first, if a set was done, until its own draft is cleared", async () => {
    clockAt(1, 18);
    await keep("squats");
    await keep("only looked at", { exercises: exercises(false) });
    clockAt(1, 23, 40);
    await keep("late");
    expect(await forgotten(friday)).toEqual([]);
    clockAt(2, 0, 30);
    expect(await forgotten(saturday)).toEqual(["squats"]);
    clockAt(4, 8);
    expect(await forgotten()).toEqual(["late", "squats"]);
    await clearWorkoutDraft({ clientId: "bea", routineId: "today's", dateIso: monday });
    expect(await forgotten()).toEqual(["late", "squats"]);
    await clearWorkoutDraft({ clientId: "bea", routineId: "late", dateIso: friday });
    expect(await forgotten()).toEqual(["squats"]);
  });

  test("can't be continued only because a refused log has updated its draft", async () => {
    const lastTickAt = clockAt(1, 18).getMockImplementation()?.() ?? 0;
    clockAt(2, 8);
    await keep("refused", { lastTickAt });
    expect(await listDraftRoutineIds({ clientId: "bea", dateIso: saturday })).toEqual([]);
    expect(await forgotten(saturday)).toContain("refused");
  });

  test("isn't listed once its log was queued, even if the ids of sent entries are gone", async () => {
    clockAt(1, 18);
    await keep("sent", { log: { entryId: "e9", workoutDate: "2026-05-01T16:00:00.000Z" } });
    await enqueueOutbox({ id: "e9", type: "workoutLogs.create", body: {} });
    clockAt(4, 8);
    expect(await forgotten()).not.toContain("sent");
    await removeOutbox("e9");
    expect(await forgotten()).not.toContain("sent");
  });

  test("keeps its place under the local id of its routine, and returns the server id", async () => {
    clockAt(1, 18);
    await keep("local-routine-9");
    await rememberSyncedServerId("local-routine-9", "r9");
    clockAt(4, 8);
    const found = await takeForgottenDrafts({ clientId: "bea", dateIso: monday });
    expect(found.find(({ routineId }) => routineId === "r9")?.place).toMatchObject({
      routineId: "local-routine-9",
      dateIso: friday,
    });
  });
});

describe("before a reload that would lose done sets, the page asks", () => {
  const isAsked = () => jest.mocked(askBeforeUnload).mock.calls.some(([hasUnsaved]) => hasUnsaved());
  const legs = { clientId: "mia", routineId: "legs", dateIso: friday };
  const train = ({ place = legs, completed = true } = {}) =>
    saveWorkoutDraft({ ...place, draft: { exercises: [{ setData: [{ completed }] }] } as never });
  beforeEach(() => writeLocalDataOwner("mia"));

  test("if the database is in memory, until each workout is finished", async () => {
    await train();
    expect(isAsked()).toBe(false);
    jest.spyOn(database, "isDatabasePersistent").mockResolvedValue(false);
    await train({ completed: false });
    expect(isAsked()).toBe(false);

    const arms = { ...legs, routineId: "arms" };
    await train();
    await train({ place: arms });
    await clearWorkoutDraft(legs);
    expect(isAsked()).toBe(true);
    writeLocalDataOwner("jonas");
    expect(isAsked()).toBe(false);
    writeLocalDataOwner("mia");
    await clearWorkoutDraft(arms);
    expect(isAsked()).toBe(false);

    await train({ place: { ...legs, routineId: "made-offline" } });
    await rememberSyncedServerId("made-offline", "uploaded");
    await clearWorkoutDraft({ ...legs, routineId: "uploaded" });
    expect(isAsked()).toBe(false);
  });

  test("in a second tab, until the workout is stored", async () => {
    jest.spyOn(stores, "set").mockRejectedValueOnce(new OtherTabError());
    await expect(train()).rejects.toThrow(OtherTabError);
    expect(isAsked()).toBe(true);
    await train();
    expect(isAsked()).toBe(false);
  });
});
