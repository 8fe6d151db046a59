import { markProgramMirrorRefreshed } from "@/data/device/programs/mirror";
import { pullServerProgramsToDevice } from "@/data/device/programs/pull";
import { refreshProgramMirror } from "@/data/device/programs/refresh";
import { clearAllCollections, listRecords, putRecords, setLocalDataOwner } from "@/data/device/records";
import { authClient } from "@/data/server/auth-client";
import { clientOwnedRoutines } from "@/domain/training/active-plan";
import type { Program, Routine } from "@/domain/training/records";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { listOwnPrograms, listOwnWorkouts, PROGRAM_LIST, WORKOUT_LIST } from "./own-plans";

let mockOnline = true;
jest.mock("@/platform/lifecycle/device-signals", () => ({ isDeviceOnline: () => mockOnline }));

const platform = runningPlatform();
let userId = "";

async function signIn(username: string): Promise<void> {
  await authClient.signIn.username({ username, password });
  userId = (await authClient.getSession()).data?.user.id ?? "";
  await setLocalDataOwner(userId);
}
beforeEach(async () => {
  mockOnline = true;
  await platform.control.reset();
  await clearAllCollections();
});

/** Creates newer public programs of somebody else. */
async function publish(count: number): Promise<void> {
  const times = { createdAt: "2090-01-01", updatedAt: "2090-01-01", createdById: "stranger" };
  for (let at = 0; at < count; at++) {
    const shared = { visibility: "public", status: "published", title: "Shared" };
    await platform.control.putRecord({ table: "programs", row: { id: `shared-${at}`, ...times, ...shared } });
    for (const day of [1, 2, 3, 4]) {
      const row = { id: `shared-${at}-${day}`, programId: `shared-${at}`, ...times, exercises: [] };
      await platform.control.putRecord({ table: "routines", row });
    }
  }
}

const idsOf = (all: readonly (Program | Routine)[]) => all.map(({ id }) => id);
const plans = async () => ({
  // Sorted, since some were created at the same time.
  programs: idsOf(await listOwnPrograms({ ...PROGRAM_LIST, userId })).sort(),
  workouts: idsOf(clientOwnedRoutines(await listOwnWorkouts({ ...WORKOUT_LIST, userId }), userId)).sort(),
});
const requests = async () => (await platform.control.requests()).map(({ path }) => path);
const copied = async () => ({
  programs: idsOf(await listRecords<Program>("program")).sort(),
  routines: idsOf(await listRecords<Routine>("routine")).sort(),
});

test.each(["ida", "jonas", "mia"])("%s has the same plans, whatever others publish", async (name) => {
  await signIn(name);
  const own = await plans();
  // Ida was assigned a workout of several days, and no program.
  expect([own.programs.length > 0, own.workouts.length > 0]).toEqual([name !== "ida", true]);
  await refreshProgramMirror();
  const copy = await copied();

  await publish(210);
  await platform.control.clearRequests();
  expect(await plans()).toEqual(own);
  // Older versions copied public programs, too.
  for (const [kind, table] of [
    ["program", "programs"],
    ["routine", "routines"],
  ] as const) {
    const shared = (await platform.control.records(table)).filter(({ id }) => id.startsWith("shared"));
    await putRecords(
      kind,
      shared.map((record) => [record.id, record]),
    );
  }
  markProgramMirrorRefreshed();
  mockOnline = false;
  expect(await plans()).toEqual(own);
  mockOnline = true;
  await refreshProgramMirror();
  expect(await copied()).toEqual(copy);
  await clearAllCollections();
  await pullServerProgramsToDevice(userId);
  const made = (await listRecords<Program>("program")).map(({ createdById }) => createdById);
  expect(new Set(made)).toEqual(new Set(name === "mia" ? [userId] : []));
  expect((await requests()).filter((path) => path.includes("shared"))).toEqual([]);
});

test("a list that isn't full is complete, and nothing else is fetched", async () => {
  await signIn("mia");
  await platform.control.clearRequests();
  await plans();
  expect(await requests()).toEqual(["/programs", "/routines"]);
});

test("if a part of the plans can't be fetched, the query fails", async () => {
  await signIn("jonas");
  await publish(60);
  await platform.control.fault({ path: "/programs/:id", status: 500 });
  await expect(listOwnPrograms({ ...PROGRAM_LIST, userId })).rejects.toThrow();
});
