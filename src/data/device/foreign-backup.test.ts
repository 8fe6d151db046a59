import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { authClient } from "../server/auth-client";
import { exportLocalData, importLocalData, type LocalExportFile, whatImportReplaces } from "./export-file";
import { convertToOwner } from "./foreign-backup";
import { switchServerDataToDevice } from "./move-to-phone";
import { switchDeviceDataToServer } from "./move-to-server";
import { clearPendingPhotoBlobs, listPendingProgressPhotos } from "./pending-photos";
import { refreshProgramMirror } from "./programs/refresh";
import { getRecord, listRecords, putRecord, setLocalDataOwner } from "./records";
import { rememberStorageMode } from "./storage-mode";

const platform = runningPlatform();

async function signIn(username: string): Promise<void> {
  await authClient.signIn.username({ username, password });
  await setLocalDataOwner(`user-${username}`);
  rememberStorageMode("server");
  await switchServerDataToDevice();
}

type Row = {
  id: string;
  clientId?: string;
  createdById?: string;
  routineId?: string;
  title?: unknown;
  visibility?: string;
};

const onServer = async (table: string, owner: string) =>
  ((await platform.control.records(table)) as unknown as Row[]).filter(
    ({ clientId, createdById }) => (clientId ?? createdById) === owner,
  );
const countsOnServer = async (owner: string) =>
  Promise.all(
    ["workouts", "measurements", "programs", "routines"].map(
      async (table) => (await onServer(table, owner)).length,
    ),
  );

/** Mia's backup, with a program that she has made on her phone and a workout that followed it. */
async function backupOfMia(): Promise<LocalExportFile> {
  await signIn("mia");
  const program = {
    id: "local-program-1",
    title: { en: "Cellar", de: "Keller" },
    visibility: "public",
    createdById: "user-mia",
    local: true,
  };
  await putRecord("program", program.id, program);
  await putRecord("routine", "local-routine-1", {
    id: "local-routine-1",
    name: "Cellar day",
    programId: program.id,
    createdById: "user-mia",
    assignedToId: "user-mia",
    exercises: [],
    local: true,
  });
  await putRecord("workoutLog", "local-workout-1", {
    id: "local-workout-1",
    routineId: "local-routine-1",
    workoutDate: "2020-01-02T10:00:00.000Z",
    exercises: [{ id: "row-1", exerciseId: "squat", exercise: { id: "squat" } }],
  });
  const file: LocalExportFile = JSON.parse(JSON.stringify(await exportLocalData()));
  // Some of each kind will do.
  for (const name of ["dailyLog", "workoutLog", "measurement", "health"] as const)
    file.collections[name] = file.collections[name]?.filter(
      ({ id }, at) => at < 20 || id === "local-workout-1",
    );
  file.photos = file.photos.slice(0, 2);
  await clearPendingPhotoBlobs();
  await switchDeviceDataToServer();
  return file;
}

test("importing another account's backup takes nothing from that account, and repeating it creates no duplicates", async () => {
  const file = await backupOfMia();
  const ofMia = await countsOnServer("user-mia");
  await signIn("noah");
  const before = await Promise.all(
    (["workoutLog", "measurement"] as const).map(async (name) => (await listRecords(name)).length),
  );
  expect(await whatImportReplaces(file)).toMatchObject({ isForeign: true });
  await importLocalData(file);
  expect(await whatImportReplaces(file)).toEqual({ count: 0, isForeign: true });
  await importLocalData(file);
  expect(await listPendingProgressPhotos()).toHaveLength(file.photos.length);
  const namesMia = JSON.stringify(await exportLocalData({ photos: false })).includes('"user-mia"');
  expect(namesMia).toBe(false);
  const workout = await getRecord<Row>("workoutLog", "local-workout-1-user-noah");
  expect(await getRecord("routine", workout?.routineId)).toMatchObject({ name: "Cellar day" });
  // Foods and exercises keep their ids.
  expect(workout).toMatchObject({ exercises: [{ exerciseId: "squat", exercise: { id: "squat" } }] });

  await switchDeviceDataToServer();
  expect(await countsOnServer("user-mia")).toEqual(ofMia);
  const [workouts = 0, measurements = 0] = before;
  const { workoutLog = [], measurement = [], program = [], routine = [] } = file.collections;
  const expected = [workouts + workoutLog.length, measurements + measurement.length];
  expect((await countsOnServer("user-noah")).slice(0, 2)).toEqual(expected);
  // Programs from another account's backup are private.
  const programs = await onServer("programs", "user-noah");
  expect(programs.filter(({ visibility }) => visibility !== "private")).toEqual([]);
  expect(programs.map(({ title }) => title)).toContain("Cellar");
  await refreshProgramMirror();
  expect((await listRecords("program")).length).toBeGreaterThanOrEqual(program.length);
  expect((await listRecords("routine")).length).toBeGreaterThanOrEqual(routine.length);

  // Moved back to the phone, they have the server's ids.
  const all = await countsOnServer("user-noah");
  await switchServerDataToDevice();
  await importLocalData(file);
  await clearPendingPhotoBlobs();
  await switchDeviceDataToServer();
  expect(await countsOnServer("user-noah")).toEqual(all);
});

test("numeric ids are converted, too, with the references to them", () => {
  const collections = { workoutLog: [{ id: 7, routineId: "3" }], routine: [{ id: 3 }] };
  expect(convertToOwner({ collections } as unknown as LocalExportFile, "noah").collections).toMatchObject({
    workoutLog: [{ id: "local-7-noah", routineId: "local-3-noah" }],
    routine: [{ id: "local-3-noah" }],
  });
});
