import type { QueryClient } from "@tanstack/react-query";
import { readActivitiesFromNotes } from "@/domain/day/activities";
import { readDailyLogNotesObject } from "@/domain/day/day-notes";
import { takenBack } from "@/domain/day/drink-changes";
import { drinkEntryRows, drinksTotalLiters } from "@/domain/day/drinks";
import type { DailyLog, DrinkEntry, Measurement } from "@/domain/day/records";
import { type MeasurementDay, mergeMeasurementsByDay } from "@/domain/health/measurement-days";
import type { AdherenceRecord, NutritionProfile, SupplementLog } from "@/domain/nutrition/records";
import type { WorkoutLog } from "@/domain/training/records";
import type { DayKey } from "@/platform/today";
import { refusal as mockRefusal, SmallServer } from "../../../test/small-server";

// Two people share a phone on a bad line. Requests get lost or arrive late, sessions end, the app is killed in the
// middle of its work, and the data move between phone and server. Whatever becomes of each single request, what they see
// is always what they entered, and in the end the server holds it once.

let mockSeed = 1;
const mockRandom = (count: number) => {
  mockSeed = (mockSeed * 48271) % 2147483647;
  return mockSeed % count;
};
const pick = <Item>(items: readonly Item[]): Item | undefined => items[mockRandom(items.length || 1)];

const DAY = "2026-05-01" as DayKey;
const DAYS = [DAY, "2026-05-02", "2026-05-03", "2026-05-04"] as DayKey[];
/** Those on which somebody weighs themselves. */
let days = DAYS;
let mockServer = new SmallServer(DAY);
/** Pictures that another phone has sent, too. */
const mockSentTwice = new Set<string>();
const mockLine = {
  isFine: false,
  /** On a fine line, too, a single reading may fail. */
  hasHiccups: true,
  isOnline: true,
  /** Whose session the phone holds; null once it has ended. */
  session: "ann" as string | null,
};
jest.mock("@/platform/device-signals", () => ({ isDeviceOnline: () => mockLine.isOnline }));

/** Each start of the app is another one. What a killed one still does reaches nobody, but for requests under way. */
let mockRun = 0;
const mockForRun =
  <Args extends unknown[], Answer>(run: number, work: (...args: Args) => Answer | Promise<Answer>) =>
  async (...args: Args): Promise<Answer> => {
    if (run !== mockRun) return new Promise(() => undefined);
    const answer = await work(...args);
    return run === mockRun ? answer : new Promise(() => undefined);
  };
/** What a phone stores and reads takes now more, now fewer turns: others come before it, or after it. */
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

/** One request. It may get lost on its way there or back, take its time, or arrive when nobody waits any more. */
async function mockRequest(method: string, path: string, body?: never, options: { owner?: string } = {}) {
  await Promise.resolve();
  const { session, isFine, isOnline } = mockLine;
  if (!isOnline) throw new TypeError("Network request failed");
  if (!session || (options.owner ?? session) !== session) throw mockRefusal(401);
  const server = mockServer;
  const work = () => server.answer(session, method, path, body);
  if (method === "GET" && mockLine.hasHiccups && mockRandom(9) === 0) throw mockRefusal(502);
  // Photos take long: on a bad line either they get lost or their answer does.
  const fate = isFine ? 99 : path === "/photos" ? 4 * mockRandom(2) : mockRandom(14);
  if (fate === 0) throw new TypeError("Network request failed");
  if (fate === 1) throw mockRefusal(502);
  if (fate === 2) throw mockRefusal(429);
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
// Sessions are a part of the line here, and a start takes half the time without this one.
jest.mock("@/data/server/auth-client", () => ({}));
// The phone keeps its files, whichever run of the app writes them.
let mockFiles: typeof import("../../../test/fake-sqlite") | undefined;
const mockPhone = () => {
  mockFiles ??= jest.requireActual("../../../test/fake-sqlite") as typeof import("../../../test/fake-sqlite");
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
// Each start would make a folder of its own.
jest.mock("expo-file-system", () => ({ File: class {}, Paths: {} }));
jest.mock("@/data/device/photo-download", () => ({
  // What moves to a phone is never alike, also where two show the same: an equal one would pass for a copy.
  downloadAsDataUrl: mockForRun(mockRun, (address: string) => {
    const [id, picture = ""] = address.split("/").slice(-2).map(decodeURIComponent);
    if (id !== "as-sent" && !mockLine.isFine && mockRandom(4) === 0) return null;
    return id === "as-sent" || mockSentTwice.has(pictureIn(picture) ?? "") ? picture : `${picture} ${id}`;
  }),
  isGone: async () => false,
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
  ...(require("@/data/device/written-messages") as typeof import("@/data/device/written-messages")),
  ...(require("../day/daily-logs") as typeof import("../day/daily-logs")),
  ...(require("../day/measurement-days") as typeof import("../day/measurement-days")),
  ...(require("../day/measurements") as typeof import("../day/measurements")),
  ...(require("../day/photos") as typeof import("../day/photos")),
  ...(require("../messages/message-sending") as typeof import("../messages/message-sending")),
  ...(require("./mutate-with-outbox") as typeof import("./mutate-with-outbox")),
  ...(require("../nutrition/eaten-meals") as typeof import("../nutrition/eaten-meals")),
  ...(require("../saved-queries") as typeof import("../saved-queries")),
  ...(require("../storage/storage-switch") as typeof import("../storage/storage-switch")),
  ...(require("../training/workout-logs") as typeof import("../training/workout-logs")),
  ...(require("./changes") as typeof import("./changes")),
  ...(require("./sender") as typeof import("./sender")),
});
let app: ReturnType<typeof load>;
let client: QueryClient;

/** What somebody has entered, as it stands by now. */
interface Entered {
  meals: { name: string; ticks?: string }[];
  weights: Record<string, number>;
  workouts: Record<string, number>;
  photos: string[];
  /** By the moment of the tap. */
  drinks: Record<string, number>;
  supplements: string[];
  activities: string[];
  /** What there is once: mood, sleep and mindful minutes of the day, and the profile. */
  values: Record<string, number>;
  texts: string[];
  /** The server will refuse a change of these after it had counted as saved; until then they look changed. */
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

/** Opens with what was seen last. A killed app had no time to save its last changes, and shows them all the same. */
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
  const user = (await app.hearUser(async () => mockServer.answer(owner, "GET", "/users/me") as never)) as {
    data: object;
  };
  if (isOther || !app.readStorageMove()) await app.followStorageMode(user.data);
  if (mockRandom(2) && !app.readStorageMove()) await read(owner);
  await app.showWaitingEntries();
  void app.flushOutbox().then(() => app.flushOutbox({ road: "photos" }));
  void app.settleLeftMessages(owner);
  void app.resumeStorageMove(client, { isAsked: false }).catch(() => undefined);
}

function close(): void {
  closeSavedCopy();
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

type Deed = (mine: Entered, owner: string) => Promise<unknown>;

/** A meal on screen that nothing is unsure about, with what was entered of it. */
function someMeal({ meals, unsure }: Entered, owner: string) {
  const { meals: shown, ticks } = shownTo(owner);
  const log = pick(shown.filter(({ notes }) => !unsure.includes(String(notes))));
  // Of two equal meals each may be the one that was ticked off.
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

/** What somebody may do. Each notes what they expect to see from then on. */
const DEEDS: Record<string, Deed> = {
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
    // Of several check-ins the oldest: a correction leaves the newest.
    const measurementId = day?.sourceIds[0];
    if (!measurementId) return;
    const angle = pick(["front", "back"]) ?? "";
    // The first may have been blurred.
    for (const imageBase64 of [`photo${++moment}`, `photo${++moment}`].slice(mockRandom(2))) {
      await succeeds(app.photoRepository.uploadPhoto({ measurementId, day: dayOf(day), angle, imageBase64 }));
      mine.photos.push(imageBase64);
    }
    // Whoever looks at a day sees what was wrong in it.
    if (mockRandom(4)) await correct(mine, day);
  },
  async correctDay(mine, owner) {
    const day = someDay(mine, owner);
    if (!day) return;
    await correct(mine, day);
    // What was wrong may go altogether.
    if (mockRandom(2)) await DEEDS.deleteDay?.(mine, owner);
  },
  async deleteDay(mine, owner) {
    const day = someDay(mine, owner);
    if (!day) return;
    await succeeds(app.deleteDay(day));
    delete mine.weights[dayOf(day)];
  },
  /** They have the same account on another phone, too, perhaps with the same photos. */
  async takeOnOtherPhone({ photos }, owner) {
    await during(app.flushOutbox({ road: "photos" }), 100_000);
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
    // Of one that another phone has sent, too, a copy stays.
    if (!picture || mockSentTwice.has(picture)) return;
    // Whoever looks at it first may still do so when it has arrived.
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
    await succeeds(app.dailyLogRepository.upsertDailyLog({ date: DAY, drinkLog: takenBack(drinkLog) }));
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

const fieldOf = (owner: string): string => app.writtenMessagesOf(owner).get().drafts[owner] ?? "";

/** Whose text came back waits a minute: by then its first try has arrived, or never will. */
async function letArrive(owner: string): Promise<void> {
  if (fieldOf(owner)) await jest.advanceTimersByTimeAsync(61_000);
}

/** Sends what stands in the field, with what is typed behind it. */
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

/** Changes that the server refuses, at once or later: nothing of them stays. */
const REFUSED: Record<string, Deed> = {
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
    // What is said of its tick would be unsure, too.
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
  /** Mistyped, and typed again. */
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

/** What the phone carries out itself nobody refuses, so a line has either moves or refusals. */
const MOVE: Record<string, Deed> = {
  async move() {
    // Not there and back within a minute: a request of the first move that arrives late would switch the server again.
    const left = movedAt + 61_000 - Date.now();
    if (left > 0) await jest.advanceTimersByTimeAsync(left);
    await during(app.switchStorageMode(app.isLocalStorageMode() ? "server" : "local", client), 1_000_000);
    movedAt = Date.now();
  },
};
let movedAt = 0;

/** Everybody has habits: only a few things are done in a line, and so more often one after the other. */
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

function deedsOf(seed: number): Deed[] {
  const some = Object.keys(DEEDS).filter(() => mockRandom(2));
  const names = HABITS[seed % (HABITS.length + 1)] ?? some;
  const others = [MOVE, {}, REFUSED][seed % 3] ?? {};
  // A day with a photo or a refusal isn't like a new one any more, so there are others.
  days = names.includes("takePhoto") || others === REFUSED ? DAYS : [DAY];
  return [...names.map((name) => DEEDS[name]), ...Object.values(others)].flatMap((deed) => deed ?? []);
}

beforeAll(() => {
  jest.useFakeTimers({ doNotFake: ["nextTick", "setImmediate", "queueMicrotask"] });
  startAnew();
});
afterAll(() => {
  jest.clearAllTimers();
  jest.useRealTimers();
});

/** More of them, after a change of the queue: `LINES=200 npx jest queue-model`. `FIRST=5000` plays others. */
const LINES = Number(process.env.LINES ?? 24);
const FIRST = Number(process.env.FIRST ?? 1);

test.each(Array.from({ length: LINES }, (_, index) => FIRST + index))(
  "nothing is lost, nothing doubled, and no older value wins (line %i)",
  async (seed) => {
    mockSeed = seed * 7919;
    moment = 0;
    mockSentTwice.clear();
    Object.assign(mockLine, { isFine: mockRandom(2) === 0, hasHiccups: true, isOnline: true });
    mockServer = new SmallServer(DAY);
    mockServer.givesPictures = true;
    // The phone has counted nothing, wherever the data are.
    mockServer.countedLiters = seed % 3 === 0 ? 0 : 0.8;
    wanted = { ann: nothing(), ben: nothing() };
    mockPhone().forgetDatabases();
    startAnew();
    const deeds = deedsOf(seed);
    let owner = "ann";
    await open(owner);
    for (let step = 0; step < 60; step++) {
      const dice = mockRandom(42);
      const isMoving = app.readStorageMove() !== null;
      if (dice < 26 && !isMoving) await pick(deeds)?.(wanted[owner] ?? nothing(), owner);
      else if (dice < 31) {
        await jest.advanceTimersByTimeAsync(61_000);
        // A bad line has its good minutes. Only what has arrived can get lost on the server.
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
      // No other phone has these accounts.
      expect(app.isMoveOwed({ id: owner, role: "client", dataStorageMode: "server" })).toBe(false);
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
          await during(app.flushOutbox({ ...options, road: "photos" }), 100_000);
        }
      };
      // By itself everything goes but what was refused, and what can't be done without that.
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
      // The first drink to arrive also brings what was counted.
      if (stored || liters) expect(stored).toBeCloseTo(mockServer.countedLiters + liters);
      const thread = mockServer.messages.filter((message) => message.owner === owner);
      const said = thread.flatMap(({ content }) => content.match(/text \d+\./g) ?? []);
      expect(said.sort()).toEqual([...mine.texts].sort());
      close();
    }
  },
);
