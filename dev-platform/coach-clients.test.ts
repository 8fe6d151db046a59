/** @jest-environment node */
import { shiftedDay } from "@/domain/dates";
import { type RunningPlatform, startPlatform } from "./server";
import { createVisitor } from "./visitor";

let platform: RunningPlatform;
let sara: ReturnType<typeof createVisitor>;
let jonas: ReturnType<typeof createVisitor>;
beforeAll(async () => {
  platform = await startPlatform({ quiet: true });
});
beforeEach(async () => {
  await platform.control.reset();
  sara = createVisitor(platform);
  jonas = createVisitor(platform);
  await Promise.all([sara.signIn("sara"), jonas.signIn("jonas")]);
});
afterAll(() => platform.close());

interface Row {
  id: string;
  assignmentId: string;
  assignmentStatus: string;
  followUpIntervalDays: number | null;
}
const rowOf = async (id: string): Promise<Row> =>
  (await sara.get("/coach/clients-overview")).body.data.find((one: Row) => one.id === id);

it("creates a client who can sign in, and refuses an email address that is taken", async () => {
  const client = { name: "Nina", email: "Nina@example.com", password: "12345678", weightKg: 61 };
  const { id } = (await sara.post("/clients", client)).body.data;
  expect((await sara.post("/clients", client)).body).toMatchObject({ error: /nina@example.com/ });
  const nina = createVisitor(platform);
  expect((await nina.signIn("nina@example.com", "12345678")).status).toBe(200);
  expect((await nina.get("/players/me/permissions")).body.data).toMatchObject({
    hasCoach: true,
    permissions: { canLogWorkout: true, canUseAiFoodLog: false },
  });
  await sara.put(`/clients/${id}`, { name: "Nina", phone: null, password: "A-new-password-1" });
  expect((await nina.signIn("nina@example.com", "A-new-password-1")).status).toBe(200);
  const mia = { password: "A-new-password-1" };
  expect((await sara.put("/clients/user-mia", mia)).status).toBe(403);
  expect((await sara.put("/clients/client-zeynep", mia)).status).toBe(403);
});

it("lets a coach accept a pending client, but not reactivate one who has left", async () => {
  const setStatus = (id: string, status: string) => sara.put(`/coach/clients/${id}/assignment`, { status });
  expect((await sara.get("/coach/clients/client-zeynep/today")).status).toBe(403);
  await setStatus("client-zeynep", "paused");
  expect((await rowOf("client-zeynep")).assignmentStatus).toBe("paused");
  expect((await sara.get("/coach/clients/client-zeynep/today")).status).toBe(200);

  await setStatus("user-jonas", "inactive");
  expect((await jonas.get("/users/me")).body).toMatchObject({ hasCoach: false });
  expect(await setStatus("user-jonas", "active")).toMatchObject({ status: 409, body: { error: /left/ } });
  expect((await sara.get("/coach/clients/user-jonas/permissions")).status).toBe(403);
});

it("ends a coaching once", async () => {
  const leave = () => sara.del("/coach/user-sara/clients/user-jonas?plans=remove");
  expect((await leave()).status).toBe(200);
  expect((await rowOf("user-jonas")).assignmentStatus).toBe("inactive");
  expect((await leave()).status).toBe(404);
});

it("sets a follow-up by the assignment's id, a steps goal and permissions by the client's", async () => {
  const { assignmentId } = await rowOf("user-jonas");
  const weekly = { followUpIntervalDays: 7 };
  expect((await sara.put("/coach/clients/user-jonas/follow-up", weekly)).status).toBe(404);
  await sara.put(`/coach/clients/${assignmentId}/follow-up`, weekly);
  expect(await rowOf("user-jonas")).toMatchObject(weekly);

  await sara.put("/coach/clients/user-jonas/steps-goal", { targetSteps: 12000 });
  expect((await jonas.get("/nutrition-profile")).body.data.targetSteps).toBe(12000);

  const { body } = await sara.get("/coach/clients/user-jonas/permissions");
  await sara.put("/coach/clients/user-jonas/permissions", { ...body.data, canUseAiFoodLog: false });
  expect((await jonas.get("/players/me/permissions")).body.data.permissions.canUseAiFoodLog).toBe(false);
});

it("counts only planned meals and supplements in the progress of a client's day", async () => {
  const date = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10);
  const strip = async () => (await sara.get(`/coach/clients/user-jonas/today?date=${date}`)).body.data;
  const eat = async (payload: object) =>
    (await jonas.post("/nutrition-logs", { type: "MEAL_COMPLETED", payload: { date, ...payload } })).body
      .data;
  const take = (supplementId: string) =>
    jonas.post("/supplement-logs", { supplementId, takenAt: `${date}T12:00:00.000Z` });

  await eat({ foodId: "food-apple", mealTiming: "snack", weight: 180, unit: "g", calories: 94 });
  await take("supplement-magnesium");
  expect(await strip()).toMatchObject({
    percentDone: 0,
    meals: { logged: 0, planned: 3 },
    supplements: { taken: 0, planned: 3 },
    isActiveToday: true,
  });

  // A meal counts as logged with one of its foods, also in another amount than planned.
  const [plan] = (await jonas.get("/plans/active")).body.data;
  const day = new Date(date).toLocaleDateString("en", { weekday: "long", timeZone: "UTC" }).toLowerCase();
  const planned = plan.meals.find((meal: { dayType: string }) => meal.dayType === day).foods[0];
  const half = { foodId: planned.foodId, mealTiming: "breakfast", weight: planned.quantity / 2, unit: "g" };
  const { id } = await eat(half);
  const records = [{ planMealFoodId: planned.id, status: "accepted", mealLogId: id }];
  await jonas.put("/meal-plan-adherence", { date, planId: plan.id, records });
  await take("supplement-creatine");
  expect(await strip()).toMatchObject({ percentDone: 33, meals: { logged: 1 }, supplements: { taken: 1 } });

  // A planned meal without foods counts as logged with any food.
  await sara.post("/plans/meals", { planId: plan.id, name: "Snack", dayTypes: [day], mealTiming: "snack2" });
  expect((await strip()).meals).toEqual({ logged: 2, planned: 4 });
});

it("shows the coach a client's logged day, and only the health metrics that are shared", async () => {
  const date = new Date().toISOString().slice(0, 10);
  // At 3 in the morning, when nobody has a session.
  const scheduledAt = new Date(new Date().setHours(75, 0, 0, 0)).toISOString();
  const session = { coachId: "user-sara", clientId: "user-jonas", sessionType: "follow_up", scheduledAt };
  await sara.post("/sessions", session);
  const today = (await sara.get(`/coach/clients/user-jonas/today?date=${date}`)).body.data;
  expect(today).toMatchObject({ clientSince: expect.any(String), nextSession: { scheduledAt } });

  const strip = async () => (await sara.get(`/coach/clients/user-jonas/today?date=${date}`)).body.data;
  await jonas.post("/measurements", { date, weight: 80 });
  await jonas.post("/integrations/apple-health/sync", { days: [{ date, steps: 4000 }] });
  expect(await strip()).toMatchObject({ weightKg: 80, steps: 4000 });
  await jonas.post("/measurements", { date, bodyFat: 21.5 });
  // As on the client's own card, the health platform tells of a period that wasn't logged.
  await jonas.post("/daily-logs", { date: shiftedDay(date, -28), cycle: { period: true } });
  await jonas.post("/integrations/apple-health/sync", { days: [{ date, menstrualFlow: "light" }] });
  const metricsWith = async (sharedWithCoach: string[]) => {
    await jonas.put("/day-metrics/preferences", { order: [], visible: ["weight"], sharedWithCoach });
    return (await sara.get(`/coach/clients/user-jonas/day-metrics?date=${date}`)).body.data;
  };
  expect((await metricsWith(["weight", "bodyFat", "cycle"])).values).toMatchObject({
    weight: 80,
    bodyFat: 21.5,
    cycle: "light",
    cycleStatus: { cycleDay: 1, daysUntilNextPeriod: 28 },
  });
  expect(await metricsWith(["steps"])).toMatchObject({
    shared: ["steps"],
    values: { weight: null, cycle: null, cycleStatus: null },
  });
  expect(await strip()).toMatchObject({ weightKg: null, steps: 4000 });
});

it("shows a workout on the coach's local day", async () => {
  const coach = createVisitor(platform, "Asia/Dubai");
  await coach.signIn("sara");
  const log = { name: "Day 1", workoutDate: "2030-04-13T20:04:00.000Z", duration: 24, isCompleted: true };
  await jonas.post("/workout-logs", log);
  const seenOn = async (date: string) => {
    const read = async (what: string) =>
      (await coach.get(`/coach/clients/user-jonas/${what}?date=${date}`)).body.data;
    return [(await read("today")).workout.isCompleted, (await read("day-metrics")).values.activity];
  };
  expect(await seenOn("2030-04-13")).toEqual([false, 0]);
  expect(await seenOn("2030-04-14")).toEqual([true, 24]);
});
