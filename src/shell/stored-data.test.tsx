import { QueryClient } from "@tanstack/react-query";
import { act, cleanup, configure, fireEvent, waitFor } from "@testing-library/react-native";
import { router } from "expo-router";
import { screen } from "expo-router/testing-library";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { getFavoriteFoods } from "@/data/device/food-cache";
import { readHealthConsent } from "@/data/device/health-consent";
import { readHealthStart } from "@/data/device/health-start";
import { authClient } from "@/data/server/auth-client";
import { endSession } from "@/hooks/session";
import { deviceStorage } from "@/platform/storage/device-storage";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { runningPlatform } from "../../test/running-platform";
import stored from "../../test/stored/1.0.0.json";
import { startApp } from "../../test/whole-app";

// Opens the app on a phone with the data of version 1.0.0, as that version has written them. If a change makes this
// fail, phones need a migration: see "Migrations" in ARCHITECTURE.md.

type Tables = Record<string, Record<string, unknown>[]>;

jest.mock("@react-native-community/datetimepicker", () => ({}));
jest.mock("expo-sqlite", () => {
  const sqlite = jest.requireActual("../../test/fake-sqlite") as typeof import("../../test/fake-sqlite");
  const files: Record<string, Tables> = jest.requireActual("../../test/stored/1.0.0.json");
  for (const [file, tables] of Object.entries(files))
    for (const [table, rows] of Object.entries(tables)) {
      const database = sqlite.openDatabaseSync(file);
      const columns = Object.keys(rows[0] ?? {});
      const keys = columns.filter((column) => column !== "value");
      database.execSync(`CREATE TABLE "${table}" (${columns}, PRIMARY KEY (${keys}))`);
      for (const row of rows)
        database.runSync(
          `INSERT INTO "${table}" VALUES (${columns.map(() => "?")})`,
          Object.values(row).map((value) => (typeof value === "string" ? value : JSON.stringify(value))),
        );
    }
  return sqlite;
});

const readItem = jest.spyOn(deviceStorage, "getItem");
const platform = runningPlatform();

afterEach(async () => {
  cleanup();
  await endSession(new QueryClient());
});

// On a new machine the app's files are compiled first, those of a page when it opens.
jest.setTimeout(300_000);
configure({ asyncUtilTimeout: 120_000 });

async function openAs(username: string, home: string): Promise<void> {
  await authClient.signIn.username({ username, password });
  const app = startApp();
  await waitFor(() => expect(app.getPathname()).toBe(home), { timeout: 240_000 });
}

const RANDOM_ID = /[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}/g;

/** Waits until the app has sent these requests, and no others besides those of every start. */
const hasSent = (userId: string, expected: string[]) =>
  waitFor(
    async () => {
      const sent = (await platform.control.requests({ userId }))
        .filter(({ method, path }) => method !== "GET" && !/^\/(users|push|client-logs)/.test(path))
        .map(({ method, path, query, body }) => [method, path, query, body && JSON.stringify(body)])
        .map((parts) => parts.filter(Boolean).join(" ").replace(RANDOM_ID, "…"));
      expect(sent.sort()).toEqual(expected);
    },
    { timeout: 60_000, interval: 500 },
  );

test("what was queued is sent once, and a message's draft is still there", async () => {
  await openAs("jonas", "/day");
  await hasSent("user-jonas", [
    "DELETE /measurements id=measurement-user-jonas-12-7",
    "DELETE /nutrition-logs/meal-user-jonas-1-breakfast",
    "DELETE /photos id=photo-user-jonas-0-front",
    "DELETE /programs/deleted-program",
    'PATCH /measurements {"id":"measurement-user-jonas-7-7","weight":63.2}',
    'POST /consent {"choices":{"necessary":true,"functional":true,"analytics":true,"marketing":true},"source":"settings","anonId":"…","version":1}',
    'POST /daily-logs {"date":"2027-06-16","activityLog":{"id":"hike","nameKey":"app.activities.hike","met":6,"durationMin":30,"kcal":186,"loggedAt":"2027-06-16T10:02:44.040Z"},"idempotencyKey":"…"}',
    'POST /daily-logs {"drinkLog":{"id":"water","liters":0.25,"loggedAt":"2027-06-16T10:02:30.972Z"},"date":"2027-06-16","idempotencyKey":"…","waterLiters":1.2}',
    'POST /meal-plan-adherence {"date":"2027-01-04","planId":null,"records":[{"planMealFoodId":"…","status":"accepted","mealLogId":"…"}]}',
    'POST /measurements {"date":"2027-06-16","bodyFat":17.4}',
    'POST /nutrition-logs {"type":"MEAL_COMPLETED","payload":{"foodId":"food-chicken-breast","mealName":"Chicken breast","calories":330,"protein":62,"carbs":0,"fat":7.2,"weight":200,"unit":"g","mealTiming":"lunch","planMealFoodId":"…","date":"2027-06-16T12:00:00.000Z"}}',
    'POST /nutrition-profile {"heightCm":183,"ageYears":38,"gender":"male","activityLevel":"intermediate","goal":"muscleGain","mealsPerDay":3,"snacksPerDay":1,"weightKg":62}',
    'POST /photos {"measurementId":"measurement-user-jonas-7-7","angle":"front","imageBase64":"data:image/jpeg;base64,/9j/"}',
    'POST /programs {"title":"My Program #1","description":null,"coverImage":null,"visibility":"private"}',
    'POST /programs/…/routines {"name":"Day 1","description":null,"coverImage":null}',
    'POST /supplement-logs {"supplementId":"supplement-daniel-bcaa","dosage":"2 scoops","takenAt":"2027-06-16T12:00:00.000Z"}',
    'POST /workout-logs {"clientId":"user-jonas","routineId":null,"workoutDate":"2027-06-16T10:02:52.085Z","isCompleted":true,"duration":1,"exercises":[{"exerciseId":"exercise-barbell-bench-press","order":0,"bodyPart":"chest","secondaryMuscles":["triceps","shoulders"],"setData":[{"reps":10,"weight":null,"rpe":null,"completed":true}]}]}',
    'PUT /workout-logs/… {"rating":5}',
  ]);
  act(() => router.navigate("/messages"));
  fireEvent.press(await screen.findByText("Sara Lindt"));
  await screen.findByDisplayValue("In flight\nHalf a thought");
});

test("favourite foods are still there, and health data that a client keeps back", async () => {
  writeLocalDataOwner("user-jonas");
  expect(await getFavoriteFoods()).toMatchObject([{ id: "food-rolled-oats", calories: 186 }]);
  expect([await readHealthConsent("user-jonas"), readHealthStart("user-jonas")]).toEqual([
    "no",
    "2027-06-10",
  ]);
});

test("a coach's unsaved template is saved", async () => {
  await openAs("sara", "/coach/dashboard");
  act(() => router.navigate("/coach/nutrition"));
  await hasSent("user-sara", [
    'PUT /plans/templates/template-snacks {"name":"Two snacks","category":"nutrition","description":"","durationWeeks":8,"daysPerWeek":7,"meals":[{"name":"Porridge with berries","dayType":"monday","mealTiming":"08:00","targetCalories":0,"targetProtein":0,"targetCarbs":0,"targetFat":0,"notes":null,"foods":[{"foodId":"food-rolled-oats","quantity":60,"unit":"g"}]}]}',
  ]);
});

test("in device-only mode everything is shown, also after an interrupted move", async () => {
  const mia = (await platform.control.records("people")).find(({ id }) => id === "user-mia");
  const row = { ...mia, id: "user-mia", dataStorageMode: "local" };
  await platform.control.putRecord({ table: "people", row });
  await openAs("mia", "/day");
  // From the move: a workout. From the phone's records: a day, a weight, health data and a program. The language and the
  // units are settings.
  await screen.findByLabelText("Flüssigkeit: 32 fl oz");
  await screen.findByText("Di., 15. Juni · Oberschenkel");
  await screen.findByText(/61 Min/);
  await screen.findByLabelText("Gewicht: 135,4 lb");
  await screen.findByLabelText("Schritte: 4.210");
  act(() => router.navigate("/train"));
  await screen.findByLabelText("Tag 1, Oberschenkel, 20 Minuten, 1 Übung");
  act(() => router.navigate("/nutrition"));
  await screen.findByLabelText(/^kcal 168 /);
  // A workout in progress, with its repetitions.
  act(() => router.navigate("/day"));
  fireEvent.press(await screen.findByLabelText("Fortsetzen"));
  await screen.findByDisplayValue("11");
});

test("the tests above have read everything in the key-value store", () => {
  // The app writes several keys anew at each start, so that a renamed one would go unnoticed.
  const read = new Set(readItem.mock.calls.map(([key]) => key));
  const keys = stored.ExpoSQLiteStorage.storage.map(({ key }) => key);
  expect(keys.filter((key) => !read.has(key))).toEqual([]);
});
