import {
  clearUnsyncedProgramChanges,
  forgetProgramMirrorOf,
  hasUnsyncedProgramChanges,
  listProgramDeletions,
  markProgramMirrorRefreshed,
  notePush,
  PROGRAM_MIRROR_STALE_EVENT,
} from "@/data/device/programs/mirror";
import { pushOfflineProgramChanges } from "@/data/device/programs/push";
import { refreshProgramMirror } from "@/data/device/programs/refresh";
import { stableIdOf } from "@/data/device/programs/stable-ids";
import { countUnsentPrograms } from "@/data/device/programs/unsent";
import { clearAllCollections, listRecords, setLocalDataOwner } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { authClient } from "@/data/server/auth-client";
import { asArray, unwrap } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { onAppEvent } from "@/platform/events";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { programRepository as repository } from "./program-repository";

let mockOnline = true;
jest.mock("@/platform/lifecycle/device-signals", () => ({ isDeviceOnline: () => mockOnline }));

const platform = runningPlatform();
let owner = "";
let announced = 0;
onAppEvent(PROGRAM_MIRROR_STALE_EVENT, () => {
  announced += 1;
});

beforeEach(async () => {
  mockOnline = true;
  rememberStorageMode("server");
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  owner = (await authClient.getSession()).data?.user.id ?? "";
  await setLocalDataOwner(owner);
  await clearAllCollections();
  forgetProgramMirrorOf(owner);
  announced = 0;
});

const sent = async () =>
  (await platform.control.requests({ path: "/programs" })).filter(({ method }) => method === "POST").length;

test.each([
  ["on the server, with a connection", "server", true, true, { sent: 1, announced: 1 }],
  ["in the mirror, without one", "server", false, true, { onDevice: 1, unsynced: true }],
  ["nowhere, without one and without a mirror", "server", false, false, {}],
  ["on the device that keeps the data", "local", true, true, { onDevice: 1 }],
  ["there also without a connection", "local", false, false, { onDevice: 1 }],
] as const)("a new program is stored %s", async (_, mode, online, isCopied, outcome) => {
  rememberStorageMode(mode);
  if (isCopied) markProgramMirrorRefreshed();
  mockOnline = online;
  const made = repository.createProgram({ title: "Spring" });
  if (Object.keys(outcome).length === 0) await expect(made).rejects.toThrow(/need a connection/);
  else expect(unwrap(await made)?.title).toBe("Spring");
  const onDevice = (await listRecords("program")).length;
  expect({ sent: await sent(), onDevice, announced, unsynced: hasUnsyncedProgramChanges() }).toEqual({
    ...{ sent: 0, onDevice: 0, announced: 0, unsynced: false },
    ...outcome,
  });
});

test("offline the mirror is edited, and records that aren't in it need a connection", async () => {
  await refreshProgramMirror();
  markProgramMirrorRefreshed();
  clearUnsyncedProgramChanges();
  const [program] = asArray(await repository.listPrograms());
  const [day] = unwrap(await repository.getProgram(program?.id ?? ""))?.routines ?? [];
  mockOnline = false;
  const { data } = (await repository.getProgram("unknown")) as { data: Program | null };
  expect(data).toBeNull();
  await expect(repository.updateProgram("unknown", {})).rejects.toThrow(/need a connection/);
  await expect(repository.shareProgram(program?.id ?? "", "public")).rejects.toThrow(/need a connection/);
  expect(hasUnsyncedProgramChanges()).toBe(false);

  const copy = unwrap(await repository.cloneRoutine(day?.id ?? "", { name: "Copy" }));
  await repository.deleteRoutine(copy?.id ?? "");
  expect([hasUnsyncedProgramChanges(), listProgramDeletions()]).toEqual([true, []]);
  await repository.deleteRoutine(day?.id ?? "");
  expect(listProgramDeletions()).toMatchObject([{ kind: "routine", id: day?.id }]);
});

test("a program counts as one unsent change, however much was changed in it", async () => {
  await refreshProgramMirror();
  markProgramMirrorRefreshed();
  const { id = "" } = asArray(await repository.listPrograms())[0] ?? {};
  const days = asArray(unwrap(await repository.getProgram(id))?.routines);
  const [first = "", second = "", third = ""] = days.map((day) => day.id);
  mockOnline = false;
  expect(await countUnsentPrograms()).toBe(0);
  const [row] = asArray(unwrap(await repository.getRoutine(first))?.exercises);
  for (const reps of [8, 6]) await repository.addExerciseSet(row?.id ?? "", { reps });
  await repository.saveRoutine(second, { name: "Legs" });
  await repository.deleteRoutine(third);
  expect(await countUnsentPrograms()).toBe(1);
  const made = unwrap(await repository.createProgram({ title: "Spring" }))?.id ?? "";
  await repository.addRoutineToProgram(made, { name: "Push" });
  expect(await countUnsentPrograms()).toBe(2);
  // Its days stay, as standalone workouts.
  await repository.deleteProgram(id);
  expect(await countUnsentPrograms()).toBe(2);
});

test("records created offline are found by their local ids after the upload, too", async () => {
  await refreshProgramMirror();
  markProgramMirrorRefreshed();
  mockOnline = false;
  const id = unwrap(await repository.createProgram({ title: "Cellar" }))?.id ?? "";
  const addDay = async (name: string) =>
    unwrap(await repository.addRoutineToProgram(id, { name, exercises: [] }))?.id ?? "";
  const days = [await addDay("Push"), await addDay("Pull")];
  mockOnline = true;
  const push = notePush(pushOfflineProgramChanges());
  // The request waits for the push: the server hasn't got the program yet.
  expect(unwrap(await repository.getProgram(id))?.routines).toHaveLength(2);
  await push;
  await refreshProgramMirror();

  for (mockOnline of [true, false]) {
    const name = mockOnline ? "Sent" : "Kept";
    await repository.saveRoutine(days[0], { name });
    await repository.reorderProgramRoutines(id, days.reverse());
    const shown = unwrap(await repository.getProgram(id))?.routines ?? [];
    expect(shown.map((day) => stableIdOf(day.id))).toEqual(days);
    expect(shown.at(-1)?.name).toBe(name);
  }
});

test.each([
  ["gets no response keeps all later edits", { drop: "request" }, false],
  ["is refused keeps only edits of records created here", { status: 422 }, true],
] as const)("a push that %s on the phone", async (_, failure, isSent) => {
  const known = unwrap(await repository.createProgram({ title: "Known" }))?.id ?? "";
  await refreshProgramMirror();
  markProgramMirrorRefreshed();
  mockOnline = false;
  const made = unwrap(await repository.createProgram({ title: "Made here" }))?.id ?? "";
  mockOnline = true;
  await platform.control.fault({ method: "POST", path: "/programs", ...failure });
  await notePush(pushOfflineProgramChanges()).catch(() => undefined);

  for (const id of [known, made]) await repository.updateProgram(id, { title: "Edited" });
  const titles = async () => (await listRecords<Program>("program")).map(({ title }) => title);
  expect((await titles()).filter((title) => title === "Edited")).toHaveLength(isSent ? 1 : 2);
  const there = (await platform.control.records("programs")) as Program[];
  expect(there.some(({ title }) => title === "Edited")).toBe(isSent);
});

test("the details of picked exercises are stored on the device, but not sent to the server", async () => {
  const rows = [{ exerciseId: "dip", exercise: { id: "dip", name: "Dip", bodyPart: "chest" } }];
  const [routine] = asArray(await repository.listRoutines());
  await repository.replaceRoutineExercises(routine?.id ?? "", { exercises: rows }).catch(() => null);
  const [request] = await platform.control.requests({ path: "/routines/:id/exercises" });
  expect(request?.body).toEqual({ exercises: [{ exerciseId: "dip" }] });

  rememberStorageMode("local");
  const own = unwrap(await repository.saveRoutine(null, { name: "Push" }));
  const saved = unwrap(await repository.replaceRoutineExercises(own?.id ?? "", { exercises: rows }));
  expect(saved?.exercises).toMatchObject(rows);
});

test("on an older server only the moved rows are updated, one by one", async () => {
  const [program] = asArray(await repository.listPrograms());
  const id = unwrap(await repository.getProgram(program?.id ?? ""))?.routines?.[0]?.id ?? "";
  const rows = async () => ((await repository.getRoutine(id)) as { data: Routine }).data.exercises ?? [];
  const [first = "", second = "", ...others] = (await rows()).map((row) => row.id ?? "");
  const path = "/routines/:id/exercises/order";
  await platform.control.fault({ path, times: 1, status: 404, body: { error: "No such row", code: "GONE" } });
  await expect(repository.reorderRoutineExercises(id, [second, first, ...others])).rejects.toThrow(
    "No such row",
  );
  await platform.control.fault({ path, status: 405 });
  await repository.reorderRoutineExercises(id, [second, first, ...others]);
  expect((await rows()).map((row) => row.id)).toEqual([second, first, ...others]);
  expect(await platform.control.requests({ method: "PATCH", path: "/routine-exercises/*" })).toHaveLength(2);
});
