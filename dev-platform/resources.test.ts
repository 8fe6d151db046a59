/** @jest-environment node */
import type { FoodScanItem } from "@/domain/nutrition/records";
import { PLAN_TEMPLATES } from "@/domain/training/program-templates";
import { type RunningPlatform, startPlatform } from "./server";
import { createVisitor } from "./visitor";

let platform: RunningPlatform;
let nia: ReturnType<typeof createVisitor>;
beforeAll(async () => {
  platform = await startPlatform({ quiet: true });
});
beforeEach(async () => {
  await platform.control.reset();
  await platform.control.addUser({
    name: "Nia",
    email: "nia@example.com",
    username: "nia",
    password: "long enough",
  });
  nia = createVisitor(platform);
  await nia.signIn("nia", "long enough");
});
afterAll(() => platform.close());

const DAY = "2026-03-14";

describe("a day", () => {
  it("ignores a write whose idempotency key it has already seen", async () => {
    const drink = {
      date: DAY,
      waterLiters: 0.3,
      drinkLog: { id: "water", liters: 0.3 },
      idempotencyKey: "k1",
    };
    await nia.post("/daily-logs", drink);
    await nia.post("/daily-logs", { ...drink, waterLiters: 9 });
    await nia.post("/daily-logs", { date: DAY, drinkLog: { id: "tea", liters: 0.2 }, idempotencyKey: "k2" });
    const { lifestyleMetrics } = (await nia.get(`/daily-logs?date=${DAY}`)).body.data;
    expect(lifestyleMetrics.waterLiters).toBe(0.3);
    expect(JSON.parse(lifestyleMetrics.notes).drinks.map(({ id }: { id: string }) => id)).toEqual([
      "water",
      "tea",
    ]);
  });

  it("stores a meal on the sent day, and returns it with the library's food", async () => {
    const payload = {
      foodId: "food-apple",
      mealName: "Apple",
      calories: 94,
      weight: 180,
      date: `${DAY}T12:00:00.000Z`,
    };
    const { body } = await nia.post("/nutrition-logs", { type: "MEAL_COMPLETED", payload });
    expect(body.data.foods[0].food.name.de).toBe("Apfel");
    expect((await nia.get(`/daily-logs?date=${DAY}`)).body.data.mealLogs).toEqual([body.data]);
    expect((await nia.del(`/nutrition-logs/${body.data.id}`)).status).toBe(200);
    expect((await nia.del(`/nutrition-logs/${body.data.id}`)).status).toBe(404);
  });
});

describe("foods", () => {
  it("corrects a misspelt search, also for its next page", async () => {
    const first = (await nia.get("/foods?q=bananna&limit=2")).body;
    expect(first).toMatchObject({ correctedQuery: "banana", hasMore: true });
    const next = (await nia.get("/foods?q=bananna&limit=2&offset=2")).body;
    expect([...first.data, ...next.data].every(({ name }) => name.en.startsWith("Banana"))).toBe(true);
    expect((await nia.get("/foods?q=banana")).body.correctedQuery).toBeUndefined();
  });

  it.each([
    ["2 eggs and 100 g rice", "en"],
    ["2 Eier und 100 g Reis", "de"],
    ["٢ بيضة و١٠٠ غ أرز", "ar"],
  ])("finds foods and amounts in “%s”", async (text, locale) => {
    const { items } = (await nia.post("/ai/food-scan", { text, locale })).body.data;
    expect(
      items.map(({ matchedFood, estimatedQuantityGrams }: FoodScanItem) => [
        matchedFood?.id,
        estimatedQuantityGrams,
      ]),
    ).toEqual([
      ["food-egg", 110],
      ["food-white-rice-cooked", 100],
    ]);
  });

  it.each(["1,5 EL Honig, 2 Eier", "1.5 tbsp honey, 2 eggs", "١٫٥ ملعقة كبيرة عسل، ٢ بيضة"])(
    "reads the decimal sign in “%s”",
    async (text) => {
      const { items } = (await nia.post("/ai/food-scan", { text, locale: "en" })).body.data;
      expect(items.map(({ quantity }: FoodScanItem) => quantity)).toEqual([1.5, 2]);
      expect(items[0]).toMatchObject({ unit: "tbsp", name: "Honey" });
    },
  );

  it("copies a product of the open database into the library at its first lookup", async () => {
    const found = async () => (await nia.get("/foods/openfoodfacts?q=laban")).body.data.results[0];
    const { barcode, foodId } = await found();
    expect(foodId).toBeUndefined();
    const { food, source } = (await nia.get(`/foods/barcode/${barcode}`)).body.data;
    expect([source, food.servingSize]).toEqual(["openfoodfacts", 100]);
    expect((await nia.get(`/foods/barcode/${barcode}`)).body.data).toEqual({ food, source: "catalogue" });
    expect((await found()).foodId).toBe(food.id);
  });
});

describe("the exercise library", () => {
  it("is searchable in every language, and has each exercise of the program templates", async () => {
    const [first] = (await nia.get("/exercises/search?q=kniebeuge%20langhantel")).body.data;
    expect(first).toMatchObject({ name: { en: "Barbell back squat" }, equipment: "barbell" });
    const { data, total } = (await nia.get("/exercises?limit=2000")).body;
    expect(total).toBeGreaterThan(1200);
    const names = new Set(data.map(({ name }: { name: { en: string } }) => name.en.toLowerCase()));
    const missing = PLAN_TEMPLATES.flatMap(({ days }) => days.flat()).filter((name) => !names.has(name));
    expect(missing).toEqual([]);
  });

  it("has a picture and an animation of each exercise", async () => {
    const kindOf = (path: string) =>
      fetch(platform.origin + path).then(({ status, headers }) => [status, headers.get("content-type")]);
    expect(await kindOf("/exercises/images/deadlift.png")).toEqual([200, "image/png"]);
    expect(await kindOf("/exercises/videos/deadlift.gif")).toEqual([200, "image/gif"]);
    expect((await kindOf("/exercises/videos/nothing.gif"))[0]).toBe(404);
  });

  it("stores a favourite once, and returns it with its exercise", async () => {
    const exerciseId = "exercise-deadlift";
    await nia.post("/exercises/favorites", { exerciseId });
    await nia.post("/exercises/favorites", { exerciseId });
    const hearts = async () => (await nia.get("/exercises/favorites")).body.data;
    expect(await hearts()).toMatchObject([
      { exerciseId, exercise: { id: exerciseId, bodyPart: "upper legs" } },
    ]);
    await nia.del(`/exercises/favorites?exerciseId=${exerciseId}`);
    expect(await hearts()).toEqual([]);
  });
});

it("generates a workout from the wanted body parts in turn, with the available equipment", async () => {
  const wishes = { bodyParts: ["chest", "back"], equipment: ["body weight", "band"], atHome: true, count: 4 };
  const pick = async () => (await nia.post("/ai/generate-workout", wishes)).body.data;
  const { exercises, ...first } = await pick();
  expect(first).toEqual({ setsPerExercise: 3, fromCache: false });
  const about = exercises.map(({ bodyPart }: { bodyPart: string }) => bodyPart);
  expect(about).toEqual(["chest", "back", "chest", "back"]);
  const things = exercises.map(({ equipment }: { equipment: string }) => equipment);
  expect(things.every((thing: string) => wishes.equipment.includes(thing))).toBe(true);
  expect(await pick()).toEqual({ ...first, exercises, fromCache: true });
  expect((await nia.post("/ai/generate-workout", { bodyParts: [] })).status).toBe(400);
});

describe("programs", () => {
  const makeDay = async () => {
    const program = (await nia.post("/programs", { title: "Strong" })).body.data;
    const day = (await nia.post(`/programs/${program.id}/routines`, { name: "Day 1" })).body;
    return { program, day };
  };

  it("gives replaced exercises new row ids, and stores their planned sets once one is added", async () => {
    const { day } = await makeDay();
    const notes = {
      setTargets: [
        { weightKg: 60, reps: 8 },
        { weightKg: 65, reps: 6 },
      ],
    };
    const exercises = [{ exerciseId: "exercise-deadlift", sets: 2, notes }];
    const first = (await nia.put(`/routines/${day.id}/exercises`, { exercises })).body.data.exercises[0];
    const [row] = (await nia.put(`/routines/${day.id}/exercises`, { exercises })).body.data.exercises;
    expect(row).toMatchObject({ setRows: [], exercise: { name: { en: "Deadlift" } } });
    expect(row.id).not.toBe(first.id);

    await nia.post(`/routine-exercises/${row.id}/sets`, {});
    const [saved] = (await nia.get(`/routines/${day.id}`)).body.data.exercises;
    expect(saved.setRows).toMatchObject([
      { weight: 60, reps: 8 },
      { weight: 65, reps: 6 },
      { setNumber: 3, weight: 65, reps: 6 },
    ]);
  });

  it("keeps the days of a deleted program as workouts, and a copied day in its program", async () => {
    const { program, day } = await makeDay();
    const copy = (await nia.post(`/routines/${day.id}/clone`, { name: "Day 2" })).body.data;
    expect(copy).toMatchObject({ programId: program.id, orderInProgram: 1 });
    await nia.patch(`/programs/${program.id}/routines`, { routineIds: [copy.id, day.id] });
    const shown = (await nia.get(`/programs/${program.id}`)).body.data;
    expect(shown.routines.map(({ id }: { id: string }) => id)).toEqual([copy.id, day.id]);

    await nia.del(`/programs/${program.id}`);
    expect((await nia.get(`/programs/${program.id}`)).body.error).toContain("not found");
    expect((await nia.get(`/routines/${day.id}`)).body.data.programId).toBeNull();
  });

  it("lets a client's coach edit the client's program, but not delete it", async () => {
    const jonas = createVisitor(platform);
    const sara = createVisitor(platform);
    await Promise.all([jonas.signIn("jonas"), sara.signIn("sara")]);
    const { id } = (await jonas.post("/programs", { title: "Mine" })).body.data;
    expect((await nia.get(`/programs/${id}`)).status).toBe(404);
    expect((await sara.patch(`/programs/${id}`, { title: "Ours" })).status).toBe(200);
    expect((await sara.del(`/programs/${id}`)).body.code).toBe("PLAN_OWNED_BY_CLIENT");
  });
});

it("moves a client's data to the phone and back without duplicates", async () => {
  const { id: measurementId } = (await nia.post("/measurements", { date: DAY, weight: "61.5" })).body.data;
  const photo = { measurementId, angle: "front", imageBase64: "data:image/jpeg;base64,AAAA" };
  const { url } = (await nia.post("/photos", photo)).body;
  for (const hour of ["08", "09"]) {
    await nia.post("/daily-logs", {
      date: DAY,
      drinkLog: { id: "water", liters: 0.5, loggedAt: `${DAY}T${hour}:00:00.000Z` },
    });
  }
  await nia.post("/nutrition-logs", { type: "MEAL_COMPLETED", payload: { mealName: "Soup", date: DAY } });
  await nia.post("/workout-logs", { workoutDate: `${DAY}T18:00:00.000Z`, isCompleted: true, exercises: [] });

  const { payload } = (await nia.patch("/users/me/storage-mode", { mode: "local" })).body.data;
  expect(payload.photos).toMatchObject([{ url, measurementId }]);
  expect((await fetch(platform.origin + url)).headers.get("content-type")).toBe("image/jpeg");

  // The soup was deleted on the phone, and a drink.
  const [phoneDay] = payload.collections.dailyLog;
  phoneDay.mealLogs = [{ id: "local-mealLog-1", notes: "Bread", foods: [] }];
  const notes = JSON.parse(phoneDay.lifestyleMetrics.notes);
  phoneDay.lifestyleMetrics.notes = JSON.stringify({ ...notes, drinks: notes.drinks.slice(1) });
  payload.collections.workoutLog.push({
    id: "local-workoutLog-1",
    date: `${DAY}T19:00:00.000Z`,
    status: "completed",
  });
  for (const _attempt of [1, 2]) await nia.patch("/users/me/storage-mode", { mode: "server", payload });
  const day = (await nia.get(`/daily-logs?date=${DAY}`)).body.data;
  expect(day.mealLogs.map(({ notes }: { notes: string }) => notes)).toEqual(["Bread"]);
  expect(JSON.parse(day.lifestyleMetrics.notes).drinks).toHaveLength(1);
  expect((await nia.get("/workout-logs")).body.data).toHaveLength(2);
  // The phone sends its photos afterwards, one by one.
  expect((await nia.get("/measurements")).body.data).toMatchObject([
    { id: measurementId, weight: "61.5", photos: [] },
  ]);
  expect((await fetch(platform.origin + url)).status).toBe(404);
  expect((await nia.get("/users/me")).body.dataStorageMode).toBe("server");
});

it("completes the onboarding after its last step, and copies body data into the profile", async () => {
  await nia.post("/users/me/privacy-policy", { version: "1" });
  await nia.patch("/onboarding", {
    step: "basics",
    answers: { gender: "female", heightCm: 170, weightKg: 64.5 },
  });
  expect((await nia.get("/users/me")).body).toMatchObject({
    onboardingStep: "goal",
    onboardingCompleted: false,
  });
  const { body } = await nia.patch("/onboarding", { step: "storage", answers: { dataStorageMode: "local" } });
  expect(body.data.onboardingCompleted).toBe(true);
  expect((await nia.get("/users/me")).body).toMatchObject({
    dataStorageMode: "local",
    privacyPolicyAcceptedAt: expect.any(String),
  });
  expect((await nia.get("/nutrition-profile")).body.data).toMatchObject({ heightCm: 170, weightKg: 64.5 });
});

it("merges synced health data into the day, and counts an empty list as a connection", async () => {
  const day = async (date: string) => (await nia.get(`/integrations/health/day?date=${date}`)).body.data;
  expect(await day(DAY)).toMatchObject({ connected: false, source: null });
  await nia.post("/integrations/apple-health/sync", { days: [] });
  expect(await day(DAY)).toMatchObject({ connected: true, source: null });
  await nia.post("/integrations/apple-health/sync", { days: [{ date: DAY, steps: 4000, bodyMassKg: 64 }] });
  await nia.post("/integrations/apple-health/sync", { days: [{ date: DAY, steps: 5000 }] });
  expect(await day(DAY)).toMatchObject({ steps: 5000, bodyMassKg: 64 });
  expect((await day("2026-03-16")).latest.bodyMassKg).toEqual({ value: 64, date: DAY });
  const range = (await nia.get("/integrations/health/days?from=2026-03-13&to=2026-03-15")).body.data;
  expect(range.map(({ steps }: { steps?: number }) => steps)).toEqual([undefined, 5000, undefined]);
});

it("deletes all of a person's data with the account", async () => {
  await nia.post("/measurements", { date: DAY, weight: 60 });
  const { id } = (await nia.get("/users/me")).body;
  expect((await nia.del("/users/me")).status).toBe(200);
  expect((await nia.get("/users/me")).status).toBe(401);
  expect((await nia.signIn("nia", "long enough")).status).toBe(401);
  expect(JSON.stringify(await platform.control.records("measurements"))).not.toContain(id);
});

it("calculates targets that a client hasn't set, and doesn't store a suggested one", async () => {
  const targets = async () => {
    const { targetCalories, targetProteinG } = (await nia.get("/nutrition-profile")).body.data;
    return [targetCalories, targetProteinG];
  };
  expect(await targets()).toEqual([undefined, undefined]);
  const body = { weightKg: 80, heightCm: 180, ageYears: 30, gender: "male", activityLevel: "intermediate" };
  await nia.post("/nutrition-profile", body);
  expect(await targets()).toEqual([2448, 160]);
  await nia.post("/nutrition-profile", { targetCalories: 2600 });
  expect(await targets()).toEqual([2600, 160]);
  await nia.post("/nutrition-profile", { targetCalories: 2448, targetProteinG: 160 });
  await nia.post("/nutrition-profile", { weightKg: 90 });
  expect(await targets()).toEqual([2585, 180]);
});

it("refuses to copy a day without meals over another", async () => {
  const meals = [{ name: "Lunch", dayType: "monday" }];
  const { id: planId } = (await nia.post("/plans/active", { name: "Mine", meals })).body.data;
  const copy = (sourceDayType: string, targetDayType: string) =>
    nia.post("/plans/day-copy", { planId, sourceDayType, targetDayType });
  expect((await copy("tuesday", "monday")).status).toBe(400);
  expect((await copy("monday", "tuesday")).body.data.meals).toHaveLength(2);
});
