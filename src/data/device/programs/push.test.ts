import { asArray, unwrap } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { DEMO_PASSWORD as password } from "../../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../../test/running-platform";
import { deviceRepository as device } from "../../../hooks/device/repository";
import { authClient } from "../../server/auth-client";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { clearAllCollections, setLocalDataOwner } from "../records";
import { pushOfflineProgramChanges } from "./push";
import { refreshProgramMirror } from "./refresh";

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

test.each([
  ["the server has got the edit", "response", {}],
  ["the edit got lost, and the coach has changed the day", "request", { description: "Slowly" }],
] as const)(
  "what is undone after a push without a response stays undone, if %s",
  async (_, drop, coachsEdit) => {
    await device.updateRoutine(dayId, { name: "Legs" });
    await platform.control.fault({ method: "PUT", path: "/routines/:id", drop, times: 1 });
    await expect(pushOfflineProgramChanges()).rejects.toThrow();
    await device.updateRoutine(dayId, { name: "Push" });
    await routines.update(dayId, coachsEdit);

    expect(await pushOfflineProgramChanges()).toEqual({ synced: 1, conflicts: 0 });
    expect(await serverDays()).toMatchObject([{ name: "Push", ...coachsEdit }]);
  },
);

test("an edit that is repeated on the server after a failed push is no conflict", async () => {
  await device.updateProgram(programId, { title: "Refused" });
  await platform.control.fault({ method: "PATCH", path: "/programs/:id", status: 403 });
  await device.updateRoutine(dayId, { name: "Legs" });
  await device.addExercisesToRoutine(dayId, { exerciseIds: ["squat"] });
  await platform.control.fault({ method: "GET", path: "/routines/*", status: 500, times: 1 });
  // Not the refusal, after which the next push would be due in 15 minutes.
  await expect(pushOfflineProgramChanges()).rejects.toMatchObject({ status: 500 });
  await routines.update(dayId, { name: "Legs" });
  await routines.addExercises(dayId, { exerciseIds: ["squat"] });

  await expect(pushOfflineProgramChanges()).rejects.toMatchObject({ status: 403 });
  expect((await serverDays()).map(({ name }) => name)).toEqual(["Legs"]);
});
