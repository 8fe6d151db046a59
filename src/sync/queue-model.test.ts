import type { QueryClient } from "@tanstack/react-query";
import { readActivitiesFromNotes } from "@/domain/day/activities";
import { readDailyLogNotesObject } from "@/domain/day/day-notes";
import { reversedDrink } from "@/domain/day/drink-changes";
import { drinkEntryRows, drinksTotalLiters } from "@/domain/day/drinks";
import type { DailyLog, DrinkEntry, Measurement } from "@/domain/day/records";
import { type MeasurementDay, mergeMeasurementsByDay } from "@/domain/health/measurement-days";
import type { AdherenceRecord, NutritionProfile, SupplementLog } from "@/domain/nutrition/records";
import type { WorkoutLog } from "@/domain/training/records";
import type { DayKey } from "@/platform/today";
import { FakeServer, refusal as mockRefusal } from "../../test/fake-server";

// A model test: two users share a phone on a bad connection. Requests get lost or arrive late, sessions end, the app is
// killed at any time, and the data move between phone and server. Whatever happens to a single request, what is shown
// always has to be what was entered, and in the end the server must have it exactly once.

let mockSeed = 1;
const mockRandom = (count: number) => {
  mockSeed = (mockSeed * 48271) % 2147483647;
  return mockSeed % count;
};
const pick = <Item>(items: readonly Item[]): Item | undefined => items[mockRandom(items.length || 1)];

const DAY = "2026-05-01" as DayKey;
const DAYS = [DAY, "2026-05-02", "2026-05-03", "2026-05-04"] as DayKey[];
/** The days on which the users weigh themselves. */
let days = DAYS;
let mockServer = new FakeServer(DAY);
/** Pictures that another phone has sent, too. */
const mockSentTwice = new Set<string>();
const mockLine = {
  isFine: false,
  /** Single reads fail even on a good connection. */
  hasHiccups: true,
  isOnline: true,
  /** The account whose session the phone has; null once it has ended. */
  session: "ann" as string | null,
};
jest.mock("@/platform/lifecycle/device-signals", () => ({ isDeviceOnline: () => mockLine.isOnline }));

/** The number of this run of the app. What a killed run still does has no effect, except for its requests in flight. */
let mockRun = 0;
const mockForRun =
  <Args extends unknown[], Answer>(run: number, work: (...args: Args) => Answer | Promise<Answer>) =>
  async (...args: Args): Promise<Answer> => {
    if (run !== mockRun) return new Promise(() => undefined);
    const answer = await work(...args);
    return run === mockRun ? answer : new Promise(() => undefined);
  };
/** Storage operations take a random number of microtasks, so that their order varies. */
const mockInItsTime =
  <Args extends unknown[], Answer>(work: (...args: Args) => Answer) =>
  async (...args: Args): Promise<Awaited<Answer>> => {
    const turns = async () => {
      for (let left = mockRandom(12); left > 0; left--) await Promise.resolve();
    };
    await turns();
    const answer = await work(...args);
    await turns();
    return answer;
  };
const later = (ms: number) => new Promise((done) => setTimeout(done, ms));
const quietly = (work: () => unknown) => {
  try {
    work();
  } catch {}
};

/** Simulates a request. It may get lost, lose its response, be slow, or arrive after its timeout. */
async function mockRequest(method: string, path: string, body?: never, options: { owner?: string } = {}) {
  await Promise.resolve();
  const { session, isFine, isOnline } = mockLine;
  if (!isOnline) throw new TypeError("Network request failed");
  if (!session || (options.owner ?? session) !== session) throw mockRefusal(401);
  const server = mockServer;
  const work = () => server.answer(session, method, path, body);
  if (method === "GET" && mockLine.hasHiccups && mockRandom(9) === 0) throw mockRefusal(502);
  // Uploads of photos take long: on a bad connection either the request or the response gets lost.
  const fate = isFine ? 99 : path === "/photos" ? 4 * mockRandom(2) : mockRandom(14);
  if (fate === 0) throw new TypeError("Network request failed");
  if (fate === 1) throw mockRefusal(502);
  if (fate === 2) throw mockRefusal(429);
  // The request arrives within the cooldown of a minute.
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
// Sessions are simulated by `mockLine`, and without this module a start takes half the time.
jest.mock("@/data/server/auth-client", () => ({}));
// The phone's files survive a restart of the app.
let mockFiles: typeof import("../../test/fake-sqlite") | undefined;
const mockPhone = () => {
  mockFiles ??= jest.requireActual("../../test/fake-sqlite") as typeof import("../../test/fake-sqlite");
  return mockFiles;
};
jest.mock("expo-sqlite", () => {
  const run = mockRun;
  return {
    openDatabaseSync: (name: string) => mockPhone().openDatabaseSync(name),
    openDatabaseAsync: async (name: string) =>
      Object.fromEntries(
        Object.entries(await mockPhone().openDatabaseAsync(name)).map(([key, work]) => [
          key,
          mockForRun(run, mockInItsTime(work as () => unknown)),
        ]),
      ),
  };
});
// Otherwise each start would create a folder of its own.
jest.mock("expo-file-system", () => ({ File: class {}, Paths: {} }));
jest.mock("@/data/device/photo-download", () => ({
  // Pictures moved to a phone are made unique, even if two show the same: equal ones would count as copies.
  downloadAsDataUrl: mockForRun(mockRun, (address: string) => {
    const [id, picture = ""] = address.split("/").slice(-2).map(decodeURIComponent);
    if (id !== "as-sent" && !mockLine.isFine && mockRandom(4) === 0) return null;
    return id === "as-sent" || mockSentTwice.has(pictureIn(picture) ?? "") ? picture : `${picture} ${id}`;
  }),
  isPictureGone: async () => false,
}));
jest.mock("@/data/device/image-compression", () => ({
  PROGRESS_PHOTO_MAX_BYTES: 1000,
  compressImageToDataUrl: async (data: string) => data,
}));

const load = () => ({
  ...(require("@tanstack/react-query") as typeof import("@tanstack/react-query")),
  ...(require("@tanstack/react-query-persist-client") as typeof import("@tanstack/react-query-persist-client")),
  ...(require("@/data/device/data-owner") as typeof import("@/data/device/data-owner")),
  ...(require("@/data/device/outbox") as typeof import("@/data/device/outbox")),
  ...(require("@/data/device/pending-photos") as typeof import("@/data/device/pending-photos")),
  ...(require("@/data/device/storage-mode") as typeof import("@/data/device/storage-mode")),
  ...(require("@/data/device/storage-move") as typeof import("@/data/device/storage-move")),
  ...(require("@/data/device/user-storage-mode") as typeof import("@/data/device/user-storage-mode")),
  ...(require("@/data/device/pending-messages") as typeof import("@/data/device/pending-messages")),
  ...(require("@/hooks/day/daily-logs") as typeof import("@/hooks/day/daily-logs")),
  ...(require("@/hooks/day/measurement-days") as typeof import("@/hooks/day/measurement-days")),
  ...(require("@/hooks/day/measurements") as typeof import("@/hooks/day/measurements")),
  ...(require("@/hooks/day/photos") as typeof import("@/hooks/day/photos")),
  ...(require("@/hooks/messages/message-sending") as typeof import("@/hooks/messages/message-sending")),
  ...(require("./mutate-with-outbox") as typeof import("./mutate-with-outbox")),
  ...(require("@/hooks/nutrition/eaten-meals") as typeof import("@/hooks/nutrition/eaten-meals")),
  ...(require("@/hooks/persisted-queries") as typeof import("@/hooks/persisted-queries")),
  ...(require("@/hooks/storage/storage-switch") as typeof import("@/hooks/storage/storage-switch")),
  ...(require("@/hooks/training/workout-logs") as typeof import("@/hooks/training/workout-logs")),
  ...(require("./cache/optimistic-updates") as typeof import("./cache/optimistic-updates")),
  ...(require("./sending/sender") as typeof import("./sending/sender")),
});
let app: ReturnType<typeof load>;
let client: QueryClient;

/** What a user has entered, in its latest state. */
interface Entered {
  meals: { name: string; ticks?: string }[];
  weights: Record<string, number>;
  workouts: Record<string, number>;
  photos: string[];
  /** By the time of the tap. */
  drinks: Record<string, number>;
  supplements: string[];
  activities: string[];
  /** Single values: mood, sleep and mindful minutes of the day, and the profile. */
  values: Record<string, number>;
  texts: string[];
  /** Records with a change that the server will refuse after it had counted as saved; until then they look changed. */
  unsure: string[];
}
const nothing = (): Entered => ({
  meals: [],
  weights: {},
  workouts: {},
  photos: [],
  drinks: {},
  supplements: [],
  activities: [],
  values: {},
  texts: [],
  unsure: [],
});
let wanted: Record<string, Entered> = {};

const listsOf = (owner: string) => ({
  day: {
    queryKey: ["daily-logs", { date: DAY, userId: owner }],
    path: "/daily-logs",
    here: () => app.dailyLogRepository.getDailyLog({ date: DAY }),
  },
  weights: {
    queryKey: ["body", "measurements", { clientId: owner }],
    path: "/measurements",
    here: () => app.measurementRepository.listMeasurements({}),
  },
  workouts: {
    queryKey: ["workout-logs", "list", { clientId: owner }],
    path: "/workout-logs",
    here: () => app.trainingRepository.listWorkoutLogs({}),
  },
  ticks: {
    queryKey: ["nutrition", "adherence", { date: DAY, userId: owner }],
    path: "/meal-plan-adherence",
    here: null,
  },
  supplements: {
    queryKey: ["nutrition", "supplement-logs", { date: DAY, clientId: owner }],
    path: "/supplement-logs",
    here: null,
  },
  profile: { queryKey: ["nutrition", "profile", owner], path: "/nutrition-profile", here: null },
});

async function read(owner: string): Promise<void> {
  for (const { queryKey, path, here } of Object.values(listsOf(owner))) {
    const there = async () => structuredClone(mockServer.answer(owner, "GET", path));
    await client.fetchQuery({ queryKey, queryFn: (app.isLocalStorageMode() && here) || there, staleTime: 0 });
  }
}

function shownTo(owner: string) {
  const { day, weights, workouts, ticks, supplements, profile } = listsOf(owner);
  const data = <Value>({ queryKey }: { queryKey: unknown[] }) =>
    client.getQueryData<{ data: Value }>(queryKey)?.data;
  const all = data<Measurement[]>(weights) ?? [];
  const isFine = ({ weight }: Measurement) => weight !== 999;
  const { mealLogs = [], lifestyleMetrics } = data<DailyLog>(day) ?? {};
  const { notes, moodScore, sleepHours } = lifestyleMetrics ?? {};
  const { mindfulMinutes } = readDailyLogNotesObject(notes);
  const drinks = drinkEntryRows(notes);
  const mistypedLiters = 99 * drinks.filter(({ liters }) => liters === 99).length;
  return {
    meals: (mealLogs ?? []).filter(({ notes }) => notes !== "poison"),
    drinks,
    liters: drinksTotalLiters(notes) - mistypedLiters,
    activities: readActivitiesFromNotes(notes),
    values: { moodScore, sleepHours, mindfulMinutes, ...data<NutritionProfile>(profile) },
    supplements: data<SupplementLog[]>(supplements) ?? [],
    days: mergeMeasurementsByDay(all.filter(isFine)),
    mistyped: mergeMeasurementsByDay(all).filter((day) => !isFine(day)),
    workouts: data<WorkoutLog[]>(workouts) ?? [],
    ticks: data<{ records: AdherenceRecord[] }>(ticks)?.records ?? [],
  };
}

const dayOf = ({ date }: MeasurementDay) => String(date).slice(0, 10) as DayKey;

const sum = (drinks: Record<string, number>) =>
  Object.values(drinks).reduce((all, liters) => all + liters, 0);

function contentOf(owner: string) {
  const { meals, days, workouts, ticks, liters, activities, values, supplements } = shownTo(owner);
  const { unsure } = wanted[owner] ?? nothing();
  const isSure = (name: string) => !unsure.includes(name);
  return {
    meals: meals
      .map(({ notes }) => String(notes))
      .filter(isSure)
      .sort(),
    ticks: ticks
      .map(({ planMealFoodId }) => planMealFoodId)
      .filter((food) => food !== "poison")
      .sort(),
    weights: Object.fromEntries(
      days.filter((day) => day.weight && isSure(dayOf(day))).map((day) => [dayOf(day), Number(day.weight)]),
    ),
    workouts: Object.fromEntries(
      workouts.map((log) => [log.workoutDate, Number((log as { rpe?: number }).rpe ?? 0)]),
    ),
    liters,
    activities: activities.map((activity) => String(activity?.loggedAt)).sort(),
    values: Object.fromEntries(Object.entries(values).filter(([, value]) => value)),
    supplements: supplements.map(({ supplementId }) => supplementId).sort(),
  };
}
function expected(owner: string): ReturnType<typeof contentOf> {
  const { meals, weights, workouts, drinks, activities, values, supplements, unsure } =
    wanted[owner] ?? nothing();
  return {
    meals: meals
      .map(({ name }) => name)
      .filter((name) => !unsure.includes(name))
      .sort(),
    ticks: meals.flatMap(({ ticks }) => ticks ?? []).sort(),
    weights: Object.fromEntries(Object.entries(weights).filter(([day]) => !unsure.includes(day))),
    workouts,
    liters: sum(drinks),
    activities: [...activities].sort(),
    values,
    supplements: [...supplements].sort(),
  };
}

let closeSavedCopy = () => {};

/**
 * Hydrates the persisted cache. It has to show everything, even the last changes of a killed app, which had no time to
 * persist them.
 */
async function openSavedCopy(owner: string): Promise<void> {
  const options = app.persistOptionsFor(client);
  const [stop, restored] = app.persistQueryClient({ queryClient: client, ...options });
  closeSavedCopy = () => {
    stop();
    void options.persister.removeClient();
    void app.forgetArrived();
  };
  await restored;
  const isWhole = Object.values(listsOf(owner)).every(({ queryKey }) => client.getQueryData(queryKey));
  if (isWhole && !app.readStorageMove())
    expect(["at the start", contentOf(owner)]).toEqual(["at the start", expected(owner)]);
}

async function open(owner: string): Promise<void> {
  mockLine.session = owner;
  const isOther = app.getLocalDataOwner() !== owner;
  app.writeLocalDataOwner(owner);
  if (isOther) app.rememberStorageMode("server");
  client = new app.QueryClient();
  app.connectOutbox(client);
  await openSavedCopy(owner);
  const user = (await app.readServerUser(
    async () => mockServer.answer(owner, "GET", "/users/me") as never,
  )) as {
    data: object;
  };
  if (isOther || !app.readStorageMove()) await app.followStorageMode(user.data);
  if (mockRandom(2) && !app.readStorageMove()) await read(owner);
  await app.showWaitingEntries();
  void app.flushOutbox().then(() => app.flushOutbox({ lane: "photos" }));
  void app.settleLeftMessages(owner);
  void app.resumeStorageMove(client, { isAsked: false }).catch(() => undefined);
}

function close(): void {
  closeSavedCopy();
  app.hideWaitingEntries();
  app.changesOn(client).forget();
  client.clear();
}

/** Kills the app, with all jobs in flight, and starts it again. */
function startAnew(): void {
  mockRun += 1;
  jest.resetModules();
  app = load();
}

/** Advances the clock until a job has ended. By default that has to be within the second that a user waits at most. */
async function during<Value>(job: Promise<Value>, atMost = 1500): Promise<Value | Error> {
  let outcome: { value: Value | Error } | undefined;
  job.then(
    (value) => (outcome = { value }),
    (error: Error) => (outcome = { value: error }),
  );
  for (let waited = 0; !outcome; waited += 100) {
    expect(waited).toBeLessThanOrEqual(atMost);
    await jest.advanceTimersByTimeAsync(100);
  }
  return outcome.value;
}

async function succeeds(job: Promise<unknown>): Promise<void> {
  const outcome = await during(job);
  if (outcome instanceof Error) throw outcome;
}
const replace = <Item>(list: Item[], old: Item | undefined, ...now: Item[]) =>
  old && list.splice(list.indexOf(old), 1, ...now);
const payloadOf = (mealName: string) => ({
  mealName,
  mealTiming: "lunch",
  foodId: mealName,
  weight: 100,
  unit: "g",
  calories: 50,
});

let moment = 0;
const nextMoment = () => new Date(Date.parse(`${DAY}T08:00:00Z`) + 1000 * ++moment).toISOString();
const someLiters = () => 0.25 * (1 + mockRandom(3));
const pictureIn = (data: string | null) => data?.match(/photo\d+/)?.[0];

type Action = (mine: Entered, owner: string) => Promise<unknown>;

/** A random meal on screen without an uncertain change, and what was entered for it. */
function someMeal({ meals, unsure }: Entered, owner: string) {
  const { meals: shown, ticks } = shownTo(owner);
  const log = pick(shown.filter(({ notes }) => !unsure.includes(String(notes))));
  // Either of two equal meals may have the tick.
  const food = ticks.find(({ mealLogId }) => mealLogId && mealLogId === log?.id)?.planMealFoodId;
  const entered = meals.find(({ name, ticks: ticked }) => name === log?.notes && ticked === food);
  return log?.id && entered ? { id: log.id, entered } : null;
}

const someDay = ({ unsure }: Entered, owner: string): MeasurementDay | undefined =>
  pick(shownTo(owner).days.filter((day) => day.weight && !unsure.includes(dayOf(day))));

async function correct({ weights }: Entered, day: MeasurementDay): Promise<void> {
  const weight = 60 + mockRandom(9);
  await succeeds(app.correctDay({ day, date: dayOf(day), values: { weight } }));
  weights[dayOf(day)] = weight;
}

/** What a user may do. Each action updates what has to be shown from then on. */
const ACTIONS: Record<string, Action> = {
  async eat({ meals }) {
    const mealName = pick(["coffee", "soup", "rice"]) ?? "";
    const payload = { ...payloadOf(mealName), date: `${DAY}T12:00:00.000Z` };
    await succeeds(app.dailyLogRepository.logMeal({ type: "MEAL_COMPLETED", payload }));
    meals.push({ name: mealName });
  },
  async tickOff({ meals }) {
    const ticks = pick(["lentils", "oats"].filter((food) => !meals.some((meal) => meal.ticks === food)));
    if (!ticks) return;
    await succeeds(app.changeMeals({ date: DAY, add: [{ payload: payloadOf(ticks), ticks }] }));
    meals.push({ name: ticks, ticks });
  },
  async untick(mine, owner) {
    const meal = someMeal(mine, owner);
    if (!meal?.entered.ticks) return;
    await succeeds(app.changeMeals({ date: DAY, remove: [meal.id], reopen: [meal.entered.ticks] }));
    replace(mine.meals, meal.entered);
  },
  async replaceMeal(mine, owner) {
    const meal = someMeal(mine, owner);
    if (!meal) return;
    const name = `${meal.entered.name.split(" ")[0]} ${++moment}`;
    const add = [{ payload: payloadOf(name), inPlaceOf: meal.id }];
    await succeeds(app.changeMeals({ date: DAY, add, remove: [meal.id] }));
    replace(mine.meals, meal.entered, { ...meal.entered, name });
  },
  async deleteMeal(mine, owner) {
    const meal = someMeal(mine, owner);
    if (!meal) return;
    await succeeds(app.changeMeals({ date: DAY, remove: [meal.id] }));
    replace(mine.meals, meal.entered);
  },
  async weigh({ weights, unsure }) {
    const date = pick(days.filter((day) => !unsure.includes(day)));
    if (!date) return;
    const weight = 70 + mockRandom(9);
    await succeeds(app.measurementRepository.addMeasurement({ date, weight }));
    weights[date] = weight;
  },
  async takePhoto(mine, owner) {
    const day = someDay(mine, owner);
    // The oldest of the day's check-ins: a correction keeps only the newest.
    const measurementId = day?.sourceIds[0];
    if (!measurementId) return;
    const angle = pick(["front", "back"]) ?? "";
    // Sometimes there are two photos: the first may have been blurred.
    for (const imageBase64 of [`photo${++moment}`, `photo${++moment}`].slice(mockRandom(2))) {
      await succeeds(app.photoRepository.uploadPhoto({ measurementId, day: dayOf(day), angle, imageBase64 }));
      mine.photos.push(imageBase64);
    }
    // Usually the day's weight is corrected right afterwards.
    if (mockRandom(4)) await correct(mine, day);
  },
  async correctDay(mine, owner) {
    const day = someDay(mine, owner);
    if (!day) return;
    await correct(mine, day);
    // Sometimes a day is deleted right after its correction.
    if (mockRandom(2)) await ACTIONS.deleteDay?.(mine, owner);
  },
  async deleteDay(mine, owner) {
    const day = someDay(mine, owner);
    if (!day) return;
    await succeeds(app.deleteDay(day));
    delete mine.weights[dayOf(day)];
  },
  /** Takes a photo on another phone with the same account, sometimes one that this phone has as well. */
  async takeOnOtherPhone({ photos }, owner) {
    await during(app.flushOutbox({ lane: "photos" }), 100_000);
    const waiting = pick(await app.photoRepository.listDevicePhotos());
    const same = waiting && mockRandom(2) ? await app.getPendingPhotoBlob(waiting.pendingPhotoId) : null;
    const isThere = ({ id }: Measurement) => !waiting || id === waiting.measurementId;
    const measurementId = pick(
      mockServer.measurements.filter((one) => one.owner === owner && isThere(one)),
    )?.id;
    const hasIt = mockServer.photosOf(owner).some(({ picture }) => picture === same);
    if (!measurementId || hasIt || mockServer.onPhones.has(owner)) return;
    const imageBase64 = same ?? `photo${++moment}`;
    const photo = { measurementId, angle: waiting?.angle ?? "front", imageBase64 };
    mockServer.answer(owner, "POST", "/photos", photo as never);
    if (same) mockSentTwice.add(pictureIn(same) ?? "");
    else photos.push(imageBase64);
  },
  async deletePhoto({ photos }) {
    const photo = pick(await app.photoRepository.listDevicePhotos());
    if (!photo) return;
    const { pendingPhotoId } = photo;
    const picture = pictureIn(await app.getPendingPhotoBlob(pendingPhotoId));
    // If another phone has sent the same photo, a copy would stay.
    if (!picture || mockSentTwice.has(picture)) return;
    // Sometimes the photo is looked at first, and may arrive meanwhile.
    await jest.advanceTimersByTimeAsync(4000 * mockRandom(2));
    await succeeds(app.photoRepository.deleteDevicePhoto(pendingPhotoId));
    replace(photos, picture);
  },
  async drink({ drinks }) {
    const loggedAt = nextMoment();
    const drinkLog = { id: "water", liters: someLiters(), loggedAt };
    await succeeds(app.dailyLogRepository.upsertDailyLog({ date: DAY, drinkLog }));
    drinks[loggedAt] = drinkLog.liters;
    if (mockRandom(4)) return;
    // "Undo".
    await succeeds(app.dailyLogRepository.upsertDailyLog({ date: DAY, drinkLog: reversedDrink(drinkLog) }));
    drinks[loggedAt] = 0;
  },
  async changeDrink({ drinks }, owner) {
    const row = pick(shownTo(owner).drinks);
    if (!row?.loggedAt) return;
    const { id, liters, loggedAt } = row;
    const drink: DrinkEntry = { id, liters, loggedAt };
    const to = mockRandom(2) ? { id, liters: someLiters() } : null;
    await succeeds(app.dailyLogRepository.upsertDailyLog({ date: DAY, drinkEdit: { drink, to } }));
    drinks[loggedAt] = to?.liters ?? 0;
  },
  async noteValue({ values }) {
    const field = pick(["moodScore", "sleepHours", "mindfulMinutes"]) ?? "";
    const value = 1 + mockRandom(5);
    await succeeds(app.dailyLogRepository.upsertDailyLog({ date: DAY, [field]: value }));
    values[field] = value;
  },
  async changeProfile({ values }) {
    const fields = ["weightKg", "heightCm"] as const;
    const field = fields[mockRandom(2)] ?? "weightKg";
    const value = 100 + mockRandom(9);
    const change = { change: { [field]: value }, along: fields };
    await succeeds(app.mutateWithOutbox("nutrition.upsertProfile", change));
    values[field] = value;
  },
  async walk({ activities }) {
    const loggedAt = nextMoment();
    const activityLog = { id: "walk", minutes: 20, loggedAt };
    await succeeds(app.dailyLogRepository.upsertDailyLog({ date: DAY, activityLog }));
    activities.push(loggedAt);
  },
  async takeSupplement({ supplements }) {
    const supplementId = pick(["zinc", "iron", "omega"].filter((one) => !supplements.includes(one)));
    if (!supplementId) return;
    const takenAt = `${DAY}T12:00:00.000Z`;
    await succeeds(app.mutateWithOutbox("nutrition.logSupplement", { supplementId, takenAt }));
    supplements.push(supplementId);
  },
  async train({ workouts }) {
    const workoutDate = nextMoment();
    await succeeds(app.trainingRepository.createWorkoutLog({ workoutDate, routineId: "legs" }));
    workouts[workoutDate] = 0;
  },
  async rate({ workouts }, owner) {
    const workout = pick(shownTo(owner).workouts);
    if (!workout?.id) return;
    const rpe = 1 + mockRandom(9);
    await succeeds(app.trainingRepository.updateWorkoutLog(workout.id, { rpe }));
    workouts[String(workout.workoutDate)] = rpe;
  },
  async write({ texts }, owner) {
    const text = `text ${++moment}.`;
    texts.push(text);
    await letArrive(owner);
    void send(owner, text).catch(() => undefined);
  },
  sendAgain: (_, owner) => sendAgain(owner),
};

const fieldOf = (owner: string): string => app.pendingMessagesOf(owner).get().drafts[owner] ?? "";

/** If a text has returned to the draft, waits a minute: by then its first try has arrived, or never will. */
async function letArrive(owner: string): Promise<void> {
  if (fieldOf(owner)) await jest.advanceTimersByTimeAsync(61_000);
}

/** Sends the draft, followed by newly typed text. */
async function send(owner: string, typed = ""): Promise<void> {
  const content = [fieldOf(owner), typed].filter(Boolean).join("\n");
  if (!content) return;
  app.changeDraft(owner, owner, () => content);
  await app.sendMessage({ conversationId: owner, content, senderId: owner }, client);
}

async function sendAgain(owner: string): Promise<void> {
  await letArrive(owner);
  await during(send(owner), 100_000);
}

/** Actions that the server refuses, at once or later. Nothing of them may stay. */
const REFUSED: Record<string, Action> = {
  eatPoison: async () => {
    const payload = { ...payloadOf("poison"), date: `${DAY}T12:00:00.000Z` };
    await during(app.dailyLogRepository.logMeal({ type: "MEAL_COMPLETED", payload }));
  },
  async tickOffPoison({ unsure }) {
    const name = `beans ${++moment}`;
    const outcome = await during(
      app.changeMeals({ date: DAY, add: [{ payload: payloadOf(name), ticks: "poison" }] }),
    );
    if (!(outcome instanceof Error)) unsure.push(name);
  },
  async swapForPoison(mine, owner) {
    const meal = someMeal(mine, owner);
    // Its tick would be uncertain, too.
    if (!meal || meal.entered.ticks) return;
    const outcome = await during(app.changeMeals({ date: DAY, remove: [meal.id], skip: ["poison"] }));
    if (!(outcome instanceof Error)) mine.unsure.push(meal.entered.name);
  },
  async drinkWrong() {
    const drinkLog = { id: "water", liters: 99, loggedAt: nextMoment() };
    await during(app.dailyLogRepository.upsertDailyLog({ date: DAY, drinkLog }));
  },
  weighWrong: async () => during(app.measurementRepository.addMeasurement({ date: pick(days), weight: 999 })),
  async correctMistyped(mine, owner) {
    const day = pick(shownTo(owner).mistyped.filter((one) => !mine.unsure.includes(dayOf(one))));
    if (day) await correct(mine, day);
  },
  /** Enters a wrong weight, and then the right one. */
  async weighAnew({ weights, unsure }) {
    const date = pick(days.filter((day) => !unsure.includes(day)));
    if (!date) return;
    const weight = 70 + mockRandom(9);
    await during(app.measurementRepository.addMeasurement({ date, weight: 999 }));
    await succeeds(app.measurementRepository.addMeasurement({ date, weight }));
    weights[date] = weight;
  },
  async correctWrongly(mine, owner) {
    const day = someDay(mine, owner);
    if (!day) return;
    const outcome = await during(app.correctDay({ day, date: dayOf(day), values: { weight: 999 } }));
    if (!(outcome instanceof Error)) mine.unsure.push(dayOf(day));
  },
};

/** Writes performed on the phone are never refused, so a run has either moves or refusals. */
const MOVE: Record<string, Action> = {
  async move() {
    // At least a minute between two moves: a late request of the first one would switch the server back.
    const left = movedAt + 61_000 - Date.now();
    if (left > 0) await jest.advanceTimersByTimeAsync(left);
    await during(app.switchStorageMode(app.isLocalStorageMode() ? "server" : "local", client), 1_000_000);
    movedAt = Date.now();
  },
};
let movedAt = 0;

/** Each run uses only a few kinds of actions, so that these follow each other more often. */
const HABITS = [
  ["weigh", "weigh", "takePhoto", "correctDay", "deleteDay"],
  ["eat", "tickOff", "untick", "replaceMeal", "deleteMeal"],
  ["write", "sendAgain"],
  ["weigh", "deleteDay"],
  ["weigh", "weigh", "takePhoto"],
  ["weigh", "weigh", "correctDay"],
  ["drink", "drink", "eat"],
  ["drink", "changeDrink", "noteValue", "walk"],
  ["weigh", "takePhoto", "takePhoto", "takeOnOtherPhone", "deletePhoto"],
  ["takeSupplement", "noteValue", "changeProfile"],
];

function actionsOf(seed: number): Action[] {
  const some = Object.keys(ACTIONS).filter(() => mockRandom(2));
  const names = HABITS[seed % (HABITS.length + 1)] ?? some;
  const others = [MOVE, {}, REFUSED][seed % 3] ?? {};
  // A day with a photo or a refusal behaves differently from a new one, so these runs use several days.
  days = names.includes("takePhoto") || others === REFUSED ? DAYS : [DAY];
  return [...names.map((name) => ACTIONS[name]), ...Object.values(others)].flatMap((action) => action ?? []);
}

beforeAll(() => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  startAnew();
});
afterAll(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
});

/**
 * The number of runs. After a change of the queue, try more: `LINES=200 npx jest queue-model`. `FIRST=5000` plays
 * others.
 */
const LINES = Number(process.env.LINES ?? 24);
const FIRST = Number(process.env.FIRST ?? 1);

test.each(Array.from({ length: LINES }, (_, index) => FIRST + index))(
  "nothing is lost or duplicated, and no older value wins (run %i)",
  async (seed) => {
    mockSeed = seed * 7919;
    moment = 0;
    mockSentTwice.clear();
    Object.assign(mockLine, { isFine: mockRandom(2) === 0, hasHiccups: true, isOnline: true });
    mockServer = new FakeServer(DAY);
    mockServer.givesPictures = true;
    // 0 in runs with moves, since the phone itself has no count.
    mockServer.countedLiters = seed % 3 === 0 ? 0 : 0.8;
    wanted = { ann: nothing(), ben: nothing() };
    mockPhone().forgetDatabases();
    startAnew();
    const actions = actionsOf(seed);
    let owner = "ann";
    await open(owner);
    for (let step = 0; step < 60; step++) {
      const dice = mockRandom(42);
      const isMoving = app.readStorageMove() !== null;
      if (dice < 26 && !isMoving) await pick(actions)?.(wanted[owner] ?? nothing(), owner);
      else if (dice < 31) {
        await jest.advanceTimersByTimeAsync(61_000);
        // Even a bad connection has good minutes: only what has arrived can get lost on the server.
        mockLine.isFine = mockRandom(2) === 0;
      } else if (dice < 34) void app.flushOutbox({ force: dice === 33 });
      else if (dice < 36) mockLine.session = null;
      else if (dice < 38) mockLine.isOnline = mockRandom(3) > 0;
      else {
        if (dice < 40) startAnew();
        else close();
        owner = mockRandom(3) ? owner : owner === "ann" ? "ben" : "ann";
        await open(owner);
      }
      if (app.readStorageMove()) continue;
      // No other phone has these accounts, so no move can be owed.
      expect(app.isMoveRequired({ id: owner, role: "client", dataStorageMode: "server" })).toBe(false);
      await read(owner);
      expect([step, contentOf(owner)]).toEqual([step, expected(owner)]);
    }

    Object.assign(mockLine, { isFine: true, hasHiccups: false, isOnline: true });
    close();
    for (owner of ["ann", "ben"]) {
      await open(owner);
      const mine = wanted[owner] ?? nothing();
      if (app.isLocalStorageMode() || app.readStorageMove())
        expect(await during(app.switchStorageMode("server", client), 1_000_000)).not.toBeInstanceOf(Error);
      const sendAll = async (options: { force?: boolean }) => {
        for (let pass = 0; pass < 12; pass++) {
          await jest.advanceTimersByTimeAsync(61_000);
          await sendAgain(owner);
          await during(app.flushOutbox(options), 100_000);
          await during(app.flushOutbox({ ...options, lane: "photos" }), 100_000);
        }
      };
      // Without `force`, everything is sent except for refused entries and their dependents.
      await sendAll({});
      const left = await app.listOutbox();
      const needsOther = (one: object) =>
        left.some(({ id }) => JSON.stringify({ ...one, id: "" }).includes(id));
      expect(left.filter((one) => !one.attempts && !needsOther(one))).toEqual([]);
      await sendAll({ force: true });
      expect([await app.listOutbox(), await app.outboxCount()]).toEqual([[], 0]);
      mine.unsure = [];
      await read(owner);
      expect(contentOf(owner)).toEqual(expected(owner));
      const pictures = mockServer.photosOf(owner).map(({ picture }) => picture);
      for (const { pendingPhotoId } of await app.listPendingProgressPhotos())
        pictures.push((await app.getPendingPhotoBlob(pendingPhotoId)) ?? "lost");
      expect(pictures.map(pictureIn).sort()).toEqual(mine.photos.sort());
      const stored = mockServer.days[owner]?.waterLiters ?? 0;
      const liters = sum(mine.drinks);
      // The first drink to arrive also sends what the health platform has counted.
      if (stored || liters) expect(stored).toBeCloseTo(mockServer.countedLiters + liters);
      const thread = mockServer.messages.filter((message) => message.owner === owner);
      const said = thread.flatMap(({ content }) => content.match(/text \d+\./g) ?? []);
      expect(said.sort()).toEqual([...mine.texts].sort());
      close();
    }
  },
);
