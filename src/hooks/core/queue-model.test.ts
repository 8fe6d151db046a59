import type { QueryClient } from "@tanstack/react-query";
import type { MealLog, Measurement, ProgressPhoto, WorkoutLog } from "@/domain/records";

// Two people share a phone on a bad line. Requests get lost or arrive late, sessions end, the app is killed in the
// middle of its work. Whatever becomes of each single request, what they see is always what they entered, and in the end
// the server holds it once.

let mockSeed = 1;
const mockRandom = (count: number) => {
  mockSeed = (mockSeed * 48271) % 2147483647;
  return mockSeed % count;
};
const pick = <Item>(items: readonly Item[]): Item | undefined => items[mockRandom(items.length || 1)];

type Kept = { id: string; owner: string };
const mockServer = {
  isFine: false,
  /** Whose session the phone holds; null once it has ended. */
  session: "ann" as string | null,
  nextId: 0,
  meals: [] as (MealLog & Kept)[],
  workouts: [] as (WorkoutLog & Kept)[],
  measurements: [] as (Measurement & Kept)[],
  photos: [] as (ProgressPhoto & Kept & { measurementId: string })[],
};

const refusal = (status: number, message = `API POST /x failed (${status})`) =>
  Object.assign(new Error(message), { status });

/** The routes that the rows of the queue use, for the person who is signed in. */
function mockRoute(
  owner: string,
  method: string,
  address: string,
  body: Record<string, never> = {},
): unknown {
  const { pathname, searchParams } = new URL(address, "http://server");
  const [, resource = "", name] = pathname.split("/");
  const id = name ?? searchParams.get("id") ?? (body.id as string | undefined);
  const { meals, workouts, measurements, photos } = mockServer;
  const table = { "nutrition-logs": meals, "workout-logs": workouts, measurements, photos }[
    resource
  ] as Kept[];
  const own = <Item extends Kept>(list: Item[]) => list.filter((one) => one.owner === owner);
  if (resource === "daily-logs") return { data: { mealLogs: own(meals) } };
  if (method === "GET")
    return {
      data: own(table).map((one) => ({
        ...one,
        photos: photos.filter(({ measurementId }) => measurementId === one.id),
      })),
    };
  const at = table.findIndex((one) => one.id === id);
  if (id && at < 0) throw refusal(404, "Not found");
  if (method === "DELETE") return void table.splice(at, 1);
  if (id) return { data: Object.assign(table[at] ?? {}, body) };
  const { mealName, mealTiming, foodId, weight, unit, calories } = (body.payload ?? {}) as Record<
    string,
    never
  >;
  if (mealName === "poison" || body.weight === 999) throw refusal(400, "Not this");
  if (resource === "photos" && !measurements.some((one) => one.id === body.measurementId))
    throw refusal(404, "Measurement not found");
  const meal = { notes: mealName, mealTiming, foods: [{ foodId, quantity: weight, unit, calories }] };
  const { imageBase64: _, ...fields } = body as Record<string, unknown>;
  const createdAt = new Date().toISOString();
  const made = { ...(mealName ? meal : fields), id: `s${++mockServer.nextId}`, owner, createdAt };
  table.unshift(made);
  return { data: made };
}

/** Each start of the app is another one. What a killed one still does reaches nobody, but for requests under way. */
let mockRun = 0;
const mockForRun =
  <Args extends unknown[], Answer>(run: number, work: (...args: Args) => Answer | Promise<Answer>) =>
  async (...args: Args): Promise<Answer> => {
    if (run !== mockRun) return new Promise(() => undefined);
    const answer = await work(...args);
    return run === mockRun ? answer : new Promise(() => undefined);
  };
const later = (ms: number) => new Promise((done) => setTimeout(done, ms));
const quietly = (work: () => unknown) => {
  try {
    work();
  } catch {}
};

/** One request. It may get lost on its way there or back, take its time, or arrive when nobody waits any more. */
async function mockRequest(method: string, path: string, body?: never, options: { owner?: string } = {}) {
  await Promise.resolve();
  const { session, isFine } = mockServer;
  if (!session || options.owner !== session) throw refusal(401);
  const work = () => mockRoute(session, method, path, body);
  const fate = isFine ? 99 : mockRandom(14);
  if (fate === 0) throw new TypeError("Network request failed");
  if (fate === 1) throw refusal(502);
  if (fate === 2) throw refusal(429);
  // It gets there within the minute for which an entry rests.
  if (fate === 3) setTimeout(() => quietly(work), 1000 * mockRandom(55));
  else if (fate === 4) quietly(work);
  else {
    if (fate < 7) await later(500 + 1000 * mockRandom(4));
    return work();
  }
  if (fate === 3) await later(mockRandom(2) * 20_000);
  throw Object.assign(new Error("Request timed out after 20000 ms"), { code: "TIMEOUT" });
}

jest.mock("@/data/server/api", () => {
  const request = mockForRun(mockRun, mockRequest);
  const sends = (method: string) => (path: string, body: never, options: object) =>
    request(method, path, body, options);
  const asks = (method: string) => (path: string, options: object) =>
    request(method, path, undefined, options);
  const [post, put, patch] = ["POST", "PUT", "PATCH"].map(sends);
  return { api: { post, put, patch, get: asks("GET"), del: asks("DELETE") } };
});
// The phone keeps its files, whichever run of the app writes them.
let mockFiles: typeof import("../../../test/fake-sqlite") | undefined;
const mockPhone = () => {
  mockFiles ??= jest.requireActual("../../../test/fake-sqlite") as typeof import("../../../test/fake-sqlite");
  return mockFiles;
};
jest.mock("expo-sqlite", () => {
  const run = mockRun;
  return {
    openDatabaseAsync: async (name: string) =>
      Object.fromEntries(
        Object.entries(await mockPhone().openDatabaseAsync(name)).map(([key, work]) => [
          key,
          mockForRun(run, work as () => unknown),
        ]),
      ),
  };
});
jest.mock("expo-sqlite/kv-store", () => ({ __esModule: true, default: mockPhone().keyValueStore }));
// Each start would make a folder of its own.
jest.mock("expo-file-system", () => ({}));
jest.mock("@/data/device/image-compression", () => ({
  PROGRESS_PHOTO_MAX_BYTES: 1000,
  compressImageToDataUrl: async (data: string) => `data:image/jpeg;base64,${data}`,
}));

const load = () => ({
  ...(require("@tanstack/react-query") as typeof import("@tanstack/react-query")),
  ...(require("@/data/device/data-owner") as typeof import("@/data/device/data-owner")),
  ...(require("@/data/device/outbox") as typeof import("@/data/device/outbox")),
  ...(require("@/data/device/pending-photos") as typeof import("@/data/device/pending-photos")),
  ...(require("../day/photos") as typeof import("../day/photos")),
  ...(require("./changes") as typeof import("./changes")),
  ...(require("./mutate-with-outbox") as typeof import("./mutate-with-outbox")),
  ...(require("./outbox-row") as typeof import("./outbox-row")),
  ...(require("./sender") as typeof import("./sender")),
});
let app: ReturnType<typeof load>;
let client: QueryClient;

const DAY = "2026-05-01";
const listsOf = (owner: string) => ({
  meals: { queryKey: ["daily-logs", { date: DAY, userId: owner }], path: "/daily-logs" },
  weights: { queryKey: ["body", "measurements", { clientId: owner }], path: "/measurements" },
  workouts: { queryKey: ["workout-logs", "list", { clientId: owner }], path: "/workout-logs" },
});

interface Entered {
  /** Names of meals, and the weights and ratings that stand by now. */
  meals: string[];
  weights: number[];
  workouts: Record<string, number>;
  photos: number;
}
const nothing = (): Entered => ({ meals: [], weights: [], workouts: {}, photos: 0 });
let wanted: Record<string, Entered> = {};

async function read(owner: string): Promise<void> {
  for (const { queryKey, path } of Object.values(listsOf(owner)))
    await client.fetchQuery({ queryKey, queryFn: async () => mockRoute(owner, "GET", path), staleTime: 0 });
}

function shownTo(owner: string) {
  const { meals, weights, workouts } = listsOf(owner);
  const data = <Value>({ queryKey }: { queryKey: unknown[] }) =>
    client.getQueryData<{ data: Value }>(queryKey)?.data;
  return {
    meals: (data<{ mealLogs: MealLog[] }>(meals)?.mealLogs ?? []).filter(({ notes }) => notes !== "poison"),
    weights: (data<Measurement[]>(weights) ?? []).filter(({ weight }) => weight !== 999),
    workouts: data<WorkoutLog[]>(workouts) ?? [],
  };
}

function contentOf(owner: string): Omit<Entered, "photos"> {
  const { meals, weights, workouts } = shownTo(owner);
  return {
    meals: meals.map(({ notes }) => String(notes)).sort(),
    weights: weights.map(({ weight }) => Number(weight)).sort(),
    workouts: Object.fromEntries(
      workouts.map((log) => [log.workoutDate, Number((log as { rpe?: number }).rpe ?? 0)]),
    ),
  };
}
function expected(owner: string): Omit<Entered, "photos"> {
  const { photos: _, meals, weights, workouts } = wanted[owner] ?? nothing();
  return { meals: [...meals].sort(), weights: [...weights].sort(), workouts };
}

async function open(owner: string): Promise<void> {
  mockServer.session = owner;
  app.writeLocalDataOwner(owner);
  client = new app.QueryClient();
  app.connectOutbox(client);
  if (mockRandom(2)) await read(owner);
  await app.showWaitingEntries();
  void app.flushOutbox().then(() => app.flushOutbox({ road: "photos" }));
}

function close(): void {
  app.hideWaitingEntries();
  app.changesOn(client).forget();
  client.clear();
}

/** Killed at once, with whatever is under way. */
function startAnew(): void {
  mockRun += 1;
  jest.resetModules();
  app = load();
}

/** Lets time pass until something has ended: for a person that is a second at most. */
async function during<Value>(job: Promise<Value>): Promise<Value | Error> {
  let outcome: { value: Value | Error } | undefined;
  job.then(
    (value) => (outcome = { value }),
    (error: Error) => (outcome = { value: error }),
  );
  for (let waited = 0; !outcome; waited += 100) {
    expect(waited).toBeLessThanOrEqual(1500);
    await jest.advanceTimersByTimeAsync(100);
  }
  return outcome.value;
}

const write = (...[type, body]: Parameters<typeof app.mutateWithOutbox>) =>
  during(app.mutateWithOutbox(type, body as never));
const replace = <Item>(list: Item[], old: Item, ...now: Item[]) => list.splice(list.indexOf(old), 1, ...now);
const idIn = (answer: unknown): string =>
  app.isQueued(answer) ? answer.outboxEntryId : (answer as { data: { id: string } }).data.id;

let moment = 0;

/** What somebody may do on a day. Each notes what they expect to see from then on. */
const DEEDS: Record<string, (mine: Entered, owner: string) => Promise<unknown>> = {
  async eat({ meals }) {
    const mealName = pick(["coffee", "soup", "rice", "poison"]) ?? "";
    const food = { mealName, mealTiming: "lunch", foodId: mealName, weight: 100, unit: "g", calories: 50 };
    const payload = { ...food, date: `${DAY}T12:00:00.000Z` };
    const answer = await write("nutrition.log", { type: "MEAL_COMPLETED", payload });
    if (mealName === "poison") return;
    expect(answer).not.toBeInstanceOf(Error);
    meals.push(mealName);
  },
  async deleteMeal({ meals }, owner) {
    const meal = pick(shownTo(owner).meals);
    if (!meal?.id) return;
    await write("nutrition.deleteLog", { id: meal.id });
    replace(meals, String(meal.notes));
  },
  async weigh(mine) {
    const weight = pick([70, 71, 72, 999]) ?? 70;
    const answer = await write("body.addMeasurement", { date: DAY, weight });
    if (weight !== 999) mine.weights.push(weight);
    if (answer instanceof Error || mockRandom(2)) return;
    // If the weight is refused later on, its photo stays on the phone.
    const photo = { measurementId: idIn(answer), angle: "front", imageBase64: "aGk=" };
    const kept = await during(app.photoRepository.uploadPhoto(photo));
    if (!(kept instanceof Error)) mine.photos += 1;
  },
  async correctWeight({ weights }, owner) {
    const one = pick(shownTo(owner).weights);
    if (!one?.id) return;
    const weight = 60 + mockRandom(9);
    expect(await write("body.updateMeasurement", { id: one.id, weight })).not.toBeInstanceOf(Error);
    replace(weights, Number(one.weight), weight);
  },
  async train({ workouts }) {
    const workoutDate = new Date(Date.parse(`${DAY}T08:00:00Z`) + 1000 * ++moment).toISOString();
    expect(await write("workoutLogs.create", { workoutDate, routineId: "legs" })).not.toBeInstanceOf(Error);
    workouts[workoutDate] = 0;
  },
  async rate({ workouts }, owner) {
    const workout = pick(shownTo(owner).workouts);
    if (!workout?.id) return;
    const rpe = 1 + mockRandom(9);
    expect(await write("workoutLogs.update", { id: workout.id, body: { rpe } })).not.toBeInstanceOf(Error);
    workouts[String(workout.workoutDate)] = rpe;
  },
};

beforeAll(() => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  startAnew();
});
afterAll(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
});

test.each(Array.from({ length: 16 }, (_, index) => index + 1))(
  "nothing is lost, nothing doubled, and no older value wins (line %i)",
  async (seed) => {
    mockSeed = seed * 7919;
    const nobodys = { isFine: false, meals: [], workouts: [], measurements: [], photos: [] };
    Object.assign(mockServer, nobodys);
    wanted = { ann: nothing(), ben: nothing() };
    mockPhone().forgetDatabases();
    startAnew();
    let owner = "ann";
    await open(owner);
    for (let step = 0; step < 60; step++) {
      const dice = mockRandom(40);
      if (dice < 26) await pick(Object.values(DEEDS))?.(wanted[owner] ?? nothing(), owner);
      else if (dice < 31) await jest.advanceTimersByTimeAsync(61_000);
      else if (dice < 34) void app.flushOutbox({ force: dice === 33 });
      else if (dice < 36) mockServer.session = null;
      else {
        if (dice < 38) startAnew();
        else close();
        owner = mockRandom(3) ? owner : owner === "ann" ? "ben" : "ann";
        await open(owner);
      }
      await read(owner);
      expect([step, contentOf(owner)]).toEqual([step, expected(owner)]);
    }

    mockServer.isFine = true;
    close();
    for (owner of ["ann", "ben"]) {
      await open(owner);
      for (let pass = 0; pass < 5; pass++) {
        await jest.advanceTimersByTimeAsync(61_000);
        await app.flushOutbox({ force: true });
        await app.flushOutbox({ force: true, road: "photos" });
      }
      expect([await app.listOutbox(), await app.outboxCount()]).toEqual([[], 0]);
      await read(owner);
      expect(contentOf(owner)).toEqual(expected(owner));
      const photos = mockServer.photos.filter((photo) => photo.owner === owner);
      const here = await app.listPendingProgressPhotos();
      expect(photos.length + here.length).toBe(wanted[owner]?.photos);
      close();
    }
  },
);
