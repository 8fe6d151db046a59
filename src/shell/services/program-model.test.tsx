import { AsyncLocalStorage } from "node:async_hooks";
import { render } from "@testing-library/react-native";
import {
  forgetProgramMirrorOf,
  hasUnsyncedProgramChanges,
  markProgramMirrorRefreshed,
} from "@/data/device/programs/mirror";
import { refreshProgramMirror } from "@/data/device/programs/refresh";
import { clearAllCollections, setLocalDataOwner } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { authClient } from "@/data/server/auth-client";
import { programs } from "@/data/server/endpoints/programs";
import { routines } from "@/data/server/endpoints/routines";
import { asArray, unwrap } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { savePlannedSets } from "@/hooks/training/planned-sets";
import { programRepository as repository } from "@/hooks/training/program-repository";
import { I18nProvider } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { ProgramOfflineSync } from "./ProgramOfflineSync";

// A model test: a user edits programs while the connection comes and goes and pushes fail anywhere. Screens keep the
// ids that they had at the beginning. What is shown always has to be what was entered, and in the end the server must
// have it exactly once.

let mockIsOnline = true;
jest.mock("@/platform/lifecycle/device-signals", () => ({ isDeviceOnline: () => mockIsOnline }));
jest.mock("@/frame/SessionClaim", () => ({ useIsDeviceReadyFor: () => true }));
jest.mock("@/data/device/programs/push", () => {
  const { pushOfflineProgramChanges } = jest.requireActual("@/data/device/programs/push");
  return {
    pushOfflineProgramChanges: jest.fn((options) =>
      mockPushes.run(true, () => pushOfflineProgramChanges(options)),
    ),
  };
});
jest.mock("@/data/device/programs/refresh", () => {
  const { refreshProgramMirror: refresh } = jest.requireActual("@/data/device/programs/refresh");
  return {
    refreshProgramMirror: jest.fn(async () => {
      const before = mockWrites;
      await refresh();
      mockMirrored = before;
    }),
  };
});

const mockPushes = new AsyncLocalStorage<boolean>();
/** Writes that went to the server without the mirror, and how many of them the mirror contains by now. */
let mockWrites = 0;
let mockMirrored = 0;
/** The percentage of a push's requests that get lost, on their way there or back. */
let lost = 0;

let seed = 1;
const random = (count: number) => {
  seed = (seed * 48271) % 2147483647;
  return seed % count;
};
const pick = <Item,>(items: readonly Item[]): Item | undefined => items[random(items.length || 1)];

const platform = runningPlatform();
const start = globalThis.setTimeout;
const pause = (ms: number) => new Promise((done) => start(done, ms));

beforeAll(() => {
  // Pauses during a push are a hundred times shorter here.
  globalThis.setTimeout = ((job: () => void, ms = 0) =>
    start(job, [2_000, 4_000, 60_000].includes(ms) ? ms / 100 : ms)) as typeof setTimeout;
  const through = globalThis.fetch;
  globalThis.fetch = (async (address, init) => {
    const isPush = mockPushes.getStore() === true;
    if (!isPush && init?.method !== "GET" && /program|routine/.test(String(address))) mockWrites += 1;
    await pause(random(isPush ? 40 : 8));
    const fate = isPush ? random(100) : 100;
    if (fate < lost / 2) throw new TypeError("Network request failed");
    const answer = await through(address, init);
    if (fate < lost) throw new TypeError("Network request failed");
    return answer;
  }) as typeof fetch;
});
afterAll(() => {
  globalThis.setTimeout = start;
});

interface Row {
  id: string;
  exerciseId: string;
  sets: number;
}
interface Day {
  id: string;
  name: string;
  rows: Row[];
}
interface Plan {
  id: string;
  title: string;
  days: Day[];
}

const EXERCISES = ["plank", "push-up", "deadlift", "barbell-back-squat"].map((name) => `exercise-${name}`);

const rowsOf = (routine: Routine | null): Row[] =>
  asArray(routine?.exercises).map(({ id = "", exerciseId, setRows }) => ({
    id,
    exerciseId: exerciseId ?? "",
    sets: asArray(setRows).length,
  }));

type Source = Pick<typeof repository, "getProgram" | "getRoutine">;

async function read({ getProgram, getRoutine }: Source, id: string): Promise<Plan> {
  const program = unwrap(await getProgram(id)) as Program | null;
  const days: Day[] = [];
  for (const { id: dayId = "", name } of asArray(program?.routines))
    days.push({ id: dayId, name: String(name), rows: rowsOf(unwrap(await getRoutine(dayId))) });
  return { id, title: String(program?.title), days };
}

const withoutIds = ({ title, days }: Plan) => [
  title,
  ...days.map(
    ({ name, rows }) => `${name}: ${rows.map(({ exerciseId, sets }) => `${exerciseId} × ${sets}`)}`,
  ),
];

let made = 0;
const newName = () => `New ${++made}`;

/** Makes one random change. */
async function edit(plans: Plan[]): Promise<void> {
  const plan = pick(plans);
  if (!plan) return;
  const { days } = plan;
  const day = pick(days);
  const row = pick(day?.rows ?? []);
  const dice = random(13);
  if (dice === 0 && plans.length < 3) {
    const title = newName();
    const program = unwrap(await repository.createProgram({ title, visibility: "private" }));
    plans.push({ id: program?.id ?? "", title, days: [] });
  } else if (dice === 1) {
    const title = newName();
    await repository.updateProgram(plan.id, { title });
    plan.title = title;
  } else if (dice < 4 && days.length < 5) {
    const name = newName();
    const isCopy = dice === 3 && day !== undefined;
    const added = isCopy
      ? await repository.cloneRoutine(day.id, { name })
      : await repository.addRoutineToProgram(plan.id, { name });
    const { id = "" } = unwrap(added) ?? {};
    days.push({ id, name, rows: isCopy ? rowsOf(unwrap(await repository.getRoutine(id))) : [] });
  } else if (dice < 6 && days.length > 1) {
    const at = 1 + random(days.length - 1);
    const order = days.toSpliced(at, 1).toSpliced(at - 1, 0, days[at] as Day);
    await repository.reorderProgramRoutines(
      plan.id,
      order.map(({ id }) => id),
    );
    plan.days = order;
  } else if (!day) return;
  // If the response to its creation got lost, it is unknown whether the day exists on the server.
  else if (dice === 6 && days.length > 1 && lost === 0) {
    await repository.deleteRoutine(day.id);
    plan.days = days.filter((one) => one !== day);
  } else if (dice === 7) {
    const name = newName();
    await repository.saveRoutine(day.id, { name });
    day.name = name;
  } else if (dice === 8 && day.rows.length < 5) {
    const exerciseId = pick(EXERCISES) ?? "";
    const exercises = [{ id: exerciseId, name: exerciseId }];
    await repository.addExercisesToRoutine(day.id, { exerciseIds: [exerciseId], exercises });
    day.rows.push(...rowsOf(unwrap(await repository.getRoutine(day.id))).slice(-1));
  } else if (!row) return;
  else if (dice === 9) {
    const sets = Array.from({ length: 1 + random(4) }, () => ({ reps: 5 }));
    await savePlannedSets(day.id, row.id, sets);
    row.sets = sets.length;
  } else if (dice === 10) {
    const exerciseId = pick(EXERCISES) ?? "";
    await repository.updateRoutineExercise(row.id, { exerciseId, exercise: { id: exerciseId } });
    row.exerciseId = exerciseId;
  } else if (dice === 11) {
    await repository.deleteRoutineExercise(row.id);
    day.rows = day.rows.filter((one) => one !== row);
  } else if (dice === 12) {
    const order = day.rows.toReversed();
    await repository.reorderRoutineExercises(
      day.id,
      order.map(({ id }) => id),
    );
    day.rows = order;
  }
}

const LINES = Number(process.env.LINES ?? 12);
const FIRST = Number(process.env.FIRST ?? 1);

test.each(Array.from({ length: LINES }, (_, index) => FIRST + index))(
  "line %i: programs are what somebody made of them",
  async (line) => {
    seed = line * 7919;
    lost = 0;
    mockIsOnline = true;
    await platform.control.reset();
    rememberStorageMode("server");
    await authClient.signIn.username({ username: "mia", password });
    const owner = (await authClient.getSession()).data?.user.id ?? "";
    await setLocalDataOwner(owner);
    await clearAllCollections();
    forgetProgramMirrorOf(owner);
    const { id = "" } = unwrap(await programs.create({ title: "Known" })) ?? {};
    for (const name of ["Push", "Pull"]) {
      const day = unwrap(await programs.addRoutine(id, { name }));
      await routines.addExercises(day?.id ?? "", { exerciseIds: ["exercise-plank", "exercise-plank"] });
    }
    await refreshProgramMirror();
    markProgramMirrorRefreshed();
    const plans = [await read(repository, id)];
    const { wrapper: Cache } = withCache();
    const app = render(
      <Cache>
        <I18nProvider>
          <ProgramOfflineSync userId={owner} />
        </I18nProvider>
      </Cache>,
    );

    lost = pick([0, 5, 15]) ?? 0;
    for (let step = 0; step < 40; step++) {
      // The mirror lacks what only the server has got, so the device can't go offline before it is refreshed.
      if (random(4) === 0 && (!mockIsOnline || mockMirrored === mockWrites)) {
        mockIsOnline = !mockIsOnline;
        if (mockIsOnline) emitAppEvent("online");
      }
      await pause(random(30));
      await edit(plans);
      const plan = pick(plans);
      if (plan && random(3) === 0)
        expect([step, withoutIds(await read(repository, plan.id))]).toEqual([step, withoutIds(plan)]);
    }

    lost = 0;
    mockIsOnline = true;
    emitAppEvent("online");
    while (hasUnsyncedProgramChanges()) await pause(20);
    const listed = asArray(await programs.list({ mine: true, limit: 200 }));
    const there: unknown[] = [];
    for (const program of listed)
      there.push(
        withoutIds(await read({ getProgram: programs.get, getRoutine: routines.get }, program.id ?? "")),
      );
    for (const plan of plans) expect(there).toContainEqual(withoutIds(plan));
    expect(listed.filter(({ title }) => /^(New|Known)/.test(String(title)))).toHaveLength(plans.length);
    app.unmount();
  },
);
