import { listOutbox, outboxCount, rememberSyncedServerId } from "@/data/device/outbox";
import { putRecord, removeRecord } from "@/data/device/records";
import type { WorkoutLog } from "@/domain/training/records";
import { withQueue } from "../../../test/with-queue";
import { mutateWithOutbox } from "../mutate-with-outbox";
import { isQueued } from "../queued-write-result";
import { flushOutbox } from "../sending/sender";

const mockArrived: WorkoutLog[] = [];
let mockRefusal: Error | null = null;
jest.mock("@/data/server/endpoints/workout-logs", () => ({
  workoutLogs: {
    list: async () => ({ data: mockArrived }),
    create: async (log: WorkoutLog) => {
      if (mockRefusal) throw mockRefusal;
      mockArrived.push({ ...log, id: `w${mockArrived.length + 1}` });
      return { data: mockArrived.at(-1) };
    },
  },
}));

/** The plans that the server has. */
const mockPlans = new Set<string>();
jest.mock("@/data/server/endpoints/routines", () => ({
  routines: {
    get: async (id: string) => {
      if (!mockPlans.has(id)) throw Object.assign(new Error("Routine not found"), { status: 404 });
      return { data: { id } };
    },
  },
}));

const phone = withQueue();
beforeEach(() => {
  mockArrived.length = 0;
  mockRefusal = null;
});

const workout = (routineId: string): WorkoutLog => ({
  routineId,
  routine: { id: routineId, name: "Legs" },
  workoutDate: "2026-05-01T08:00:00.000Z",
  exercises: [{ exerciseId: "squat", exercise: { id: "squat", name: "Squat" }, setData: [] }],
});

test("a workout done offline shows in the progress, and its muscles as tired", async () => {
  const { client, owner } = phone;
  const progress = ["clients", "progress", owner];
  const muscles = ["platform", "musculature", "me"];
  const before = { id: "w0", workoutDate: "2026-04-28T08:00:00.000Z" };
  const [earlier, later] = [before.workoutDate, "2026-05-02T08:00:00.000Z"];
  client.setQueryData(progress, { data: { workoutLogs: [before] } });
  const times = { lastTrained: { chest: later, back: earlier }, lastTrainedPrimary: { back: earlier } };
  client.setQueryData(muscles, { data: times });

  phone.setOnline(false);
  const exercises = ["back", "chest"].map((bodyPart) => ({
    exerciseId: bodyPart,
    bodyPart,
    setData: [{ reps: 8 }],
  }));
  const log = { ...workout("legs"), exercises };
  expect(isQueued(await mutateWithOutbox("workoutLogs.create", log))).toBe(true);
  expect(client.getQueryData(progress)).toMatchObject({
    data: { workoutLogs: [{ workoutDate: log.workoutDate }, before] },
  });
  expect(client.getQueryData(muscles)).toMatchObject({
    data: {
      lastTrained: { chest: later, back: log.workoutDate },
      lastTrainedPrimary: { chest: log.workoutDate, back: log.workoutDate },
    },
  });
});

test("a workout waits for its plan that was created offline, and is sent with the plan's server id", async () => {
  await putRecord("routine", "local-routine-7", { id: "local-routine-7", local: true });
  expect(isQueued(await mutateWithOutbox("workoutLogs.create", workout("local-routine-7")))).toBe(true);
  expect(await flushOutbox()).toMatchObject({ sent: 0, failed: false });
  expect([mockArrived, await outboxCount()]).toEqual([[], 1]);

  await rememberSyncedServerId("local-routine-7", "r7");
  await removeRecord("routine", "local-routine-7");
  expect(await flushOutbox()).toMatchObject({ sent: 1 });
  // Names that only the phone needs aren't part of the request.
  expect(mockArrived).toEqual([
    {
      id: "w1",
      routineId: "r7",
      workoutDate: "2026-05-01T08:00:00.000Z",
      exercises: [{ exerciseId: "squat", setData: [] }],
    },
  ]);
});

test("a workout waits for the upload of its plan, but not for the order of days in the program", async () => {
  const id = "local-routine-5";
  await putRecord("routine", id, { id, local: true, serverId: "r5" });
  await mutateWithOutbox("workoutLogs.create", workout(id));
  expect(mockArrived).toEqual([]);
  await rememberSyncedServerId(id, "r5");
  await flushOutbox();
  expect(mockArrived).toMatchObject([{ routineId: "r5" }]);
});

test("a workout doesn't wait for a plan that a move has uploaded with its local id", async () => {
  const id = "local-routine-6";
  mockPlans.add(id);
  await mutateWithOutbox("workoutLogs.create", workout(id));
  await putRecord("routine", id, { id });
  await mutateWithOutbox("workoutLogs.create", { ...workout(id), workoutDate: "2026-05-02T08:00:00.000Z" });
  expect(mockArrived.map(({ routineId }) => routineId)).toEqual([id, id]);
});

test("a workout is sent without its plan if that was deleted before its upload", async () => {
  await mutateWithOutbox("workoutLogs.create", workout("local-routine-8"));
  expect(mockArrived).toMatchObject([{ routineId: null }]);
});

test('a workout stays in the queue however often it is refused, even by "Sync now"', async () => {
  await putRecord("routine", "local-routine-9", { id: "local-routine-9", local: true });
  await mutateWithOutbox("workoutLogs.create", workout("local-routine-9"));
  await removeRecord("routine", "local-routine-9");
  mockRefusal = Object.assign(new Error("No"), { status: 400 });
  for (let pass = 0; pass < 5; pass++)
    expect(await flushOutbox({ force: true })).toMatchObject({ dropped: 0, failed: true });
  expect(await listOutbox()).toHaveLength(1);
  mockRefusal = null;
  expect(await flushOutbox({ force: true })).toMatchObject({ sent: 1 });
  expect(mockArrived).toHaveLength(1);
});
