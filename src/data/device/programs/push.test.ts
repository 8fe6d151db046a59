import { waitFor } from "@testing-library/react-native";
import { asArray, unwrap } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { deviceRepository as device } from "@/sync/on-device/repository";
import { DEMO_PASSWORD as password } from "../../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../../test/running-platform";
import { authClient } from "../../server/auth-client";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { clearAllCollections, setLocalDataOwner } from "../records";
import { listProgramDeletions } from "./mirror";
import { pushOfflineProgramChanges } from "./push";
import { refreshProgramMirror } from "./refresh";
import { currentIdOf } from "./stable-ids";

const platform = runningPlatform();
let programId = "";
let dayId = "";

/** A program with the day "Push", on the server and in the mirror. */
beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  await setLocalDataOwner((await authClient.getSession()).data?.user.id ?? "");
  await clearAllCollections();
  programId = (unwrap(await programs.create({ title: "Spring" })) as Program).id ?? "";
  dayId = (unwrap(await programs.addRoutine(programId, { name: "Push" })) as Routine).id ?? "";
  await refreshProgramMirror();
});

const serverDays = async () => asArray((unwrap(await programs.get(programId)) as Program).routines);

const dropNextUpdate = (drop: "request" | "response") =>
  platform.control.fault({ method: "PUT", path: "/routines/:id", drop, times: 1 });

test.each([
  ["the server has got the edit", ["response"], {}],
  ["the next push gets lost, too", ["response", "request"], {}],
  ["the server has got the edit, and the coach has changed the day", ["response"], { description: "Slowly" }],
  ["the edit got lost, and the coach has changed the day", ["request"], { description: "Slowly" }],
] as const)(
  "what is undone after a push without a response stays undone, if %s",
  async (_, drops, coachsEdit) => {
    await device.updateRoutine(dayId, { name: "Legs" });
    for (const drop of drops) {
      await dropNextUpdate(drop);
      await expect(pushOfflineProgramChanges()).rejects.toThrow();
      await device.updateRoutine(dayId, { name: "Push" });
    }
    await routines.update(dayId, coachsEdit);

    expect(await pushOfflineProgramChanges()).toEqual({ synced: 1, conflicts: 0 });
    expect(await serverDays()).toMatchObject([{ name: "Push", ...coachsEdit }]);
  },
);

test("a coach's edit that isn't in the mirror yet is never overwritten", async () => {
  await device.updateRoutine(dayId, { name: "Legs" });
  await device.updateRoutine(dayId, { name: "Push" });
  await routines.update(dayId, { description: "Slowly" });
  await pushOfflineProgramChanges();
  await device.updateRoutine(dayId, { name: "Legs" });

  expect(await pushOfflineProgramChanges()).toEqual({ synced: 0, conflicts: 1 });
  expect(await serverDays()).toMatchObject([{ name: "Push", description: "Slowly" }, {}]);
});

const serverRowIds = async () => asArray(unwrap(await routines.get(dayId))?.exercises).map(({ id }) => id);

test("an edit that is repeated on the server after a failed push is no conflict, and isn't sent", async () => {
  await device.updateProgram(programId, { title: "Refused" });
  await platform.control.fault({ method: "PATCH", path: "/programs/:id", status: 403 });
  await device.updateRoutine(dayId, { name: "Legs" });
  await device.addExercisesToRoutine(dayId, { exerciseIds: ["squat"] });
  await platform.control.fault({ method: "GET", path: "/routines/*", status: 500, times: 1 });
  // Not the refusal, after which the next push would be due in 15 minutes.
  await expect(pushOfflineProgramChanges()).rejects.toMatchObject({ status: 500 });
  await routines.update(dayId, { name: "Legs" });
  await routines.addExercises(dayId, { exerciseIds: ["squat"] });
  const rowIds = await serverRowIds();

  await expect(pushOfflineProgramChanges()).rejects.toMatchObject({ status: 403 });
  expect((await serverDays()).map(({ name }) => name)).toEqual(["Legs"]);
  expect(await serverRowIds()).toEqual(rowIds);
});

test("equal exercises that were swapped are told apart, even if the server has the rest of the edit", async () => {
  await routines.addExercises(dayId, { exerciseIds: ["squat", "squat"] });
  await refreshProgramMirror();
  const [first = "", second = ""] = await serverRowIds();
  await device.updateRoutine(dayId, { name: "Legs" });
  await device.reorderRoutineExercises(dayId, [second, first]);
  await dropNextUpdate("response");
  await expect(pushOfflineProgramChanges()).rejects.toThrow();

  await pushOfflineProgramChanges();
  expect([second, first].map(currentIdOf)).toEqual(await serverRowIds());
});

test("two new days of one name are both created, in their order, although both are refused once", async () => {
  for (const exerciseId of ["plank", "squat"]) {
    const day = unwrap(await device.addRoutineToProgram(programId, { name: "Workout" })) as Routine;
    await device.addExercisesToRoutine(day.id ?? "", { exerciseIds: [exerciseId] });
  }
  await platform.control.fault({ method: "POST", path: "/programs/:id/routines", status: 403, times: 2 });
  await expect(pushOfflineProgramChanges()).rejects.toMatchObject({ status: 403 });

  await pushOfflineProgramChanges();
  const days = await Promise.all(
    (await serverDays()).map(async ({ id = "" }) => unwrap(await routines.get(id))),
  );
  const exerciseIds = days.map((day) => asArray(day?.exercises).map(({ exerciseId }) => exerciseId));
  expect(exerciseIds).toEqual([[], ["plank"], ["squat"]]);
});

test("a new day that is deleted while it is retried after a lost response doesn't stay on the server", async () => {
  const day = unwrap(await device.addRoutineToProgram(programId, { name: "Workout" })) as Routine;
  await platform.control.fault({
    method: "POST",
    path: "/programs/:id/routines",
    drop: "response",
    times: 1,
  });
  await expect(pushOfflineProgramChanges()).rejects.toThrow();
  await platform.control.clearRequests();
  await platform.control.fault({ method: "GET", path: "/programs/:id", hold: true });
  const retry = pushOfflineProgramChanges();
  await waitFor(async () =>
    expect(await platform.control.requests({ path: "/programs/:id" })).toHaveLength(1),
  );
  await device.deleteRoutine(day.id ?? "");
  await platform.control.clearFaults();
  await retry;

  await pushOfflineProgramChanges({ deletions: listProgramDeletions() });
  expect((await serverDays()).map(({ name }) => name)).toEqual(["Push"]);
});

test("a refused new day leaves an order alone that was changed on the server", async () => {
  await programs.addRoutine(programId, { name: "Pull" });
  await refreshProgramMirror();
  await device.addRoutineToProgram(programId, { name: "Refused" });
  await platform.control.fault({ method: "POST", path: "/programs/:id/routines", status: 403 });
  await expect(pushOfflineProgramChanges()).rejects.toMatchObject({ status: 403 });
  await programs.reorderRoutines(programId, (await serverDays()).map(({ id = "" }) => id).reverse());

  await expect(pushOfflineProgramChanges()).rejects.toMatchObject({ status: 403 });
  expect((await serverDays()).map(({ name }) => name)).toEqual(["Pull", "Push"]);
});
