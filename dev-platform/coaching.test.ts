/** @jest-environment node */
import type { StoredPlanMeal } from "./nutrition-plans";
import { type RunningPlatform, startPlatform } from "./server";
import { createVisitor } from "./visitor";

interface Sent {
  createdAt: string;
}
interface Met {
  clientId: string;
  status: string;
}
interface Told {
  type: string;
}

let platform: RunningPlatform;
let jonas: ReturnType<typeof createVisitor>;
let sara: ReturnType<typeof createVisitor>;
beforeAll(async () => {
  platform = await startPlatform({ quiet: true });
});
beforeEach(async () => {
  await platform.control.reset();
  jonas = createVisitor(platform);
  sara = createVisitor(platform);
  await Promise.all([jonas.signIn("jonas"), sara.signIn("sara")]);
});
afterAll(() => platform.close());

it("delivers a message once, counts it as unread and clears a thread for both sides", async () => {
  const { id } = (await jonas.post("/messages", { recipientId: "user-sara" })).body.data;
  expect((await sara.post("/messages", { recipientId: "user-jonas" })).body.data.id).toBe(id);
  await sara.put(`/messages/${id}`);
  await jonas.post(`/messages/${id}`, { content: "See you at five" });
  expect((await sara.get("/messages")).body.data).toMatchObject([
    { id, unreadCount: 1, latestMessage: { content: "See you at five" } },
  ]);
  expect((await sara.get("/notifications")).body[0]).toMatchObject({
    type: "message_received",
    relatedId: id,
    isRead: false,
  });

  await sara.put(`/messages/${id}`);
  expect((await jonas.get(`/messages/${id}`)).body.data.at(-1).readAt).toEqual(expect.any(String));
  await jonas.del(`/messages/${id}`);
  const threadsOf = async (visitor: typeof jonas) =>
    (await visitor.get("/messages")).body.data.filter((one: { companyId: string | null }) => !one.companyId);
  expect([await threadsOf(jonas), await threadsOf(sara)]).toEqual([[], []]);
  const toldOfIt = async (visitor: typeof jonas) =>
    (await visitor.get("/notifications")).body.filter(
      ({ relatedId }: { relatedId: string }) => relatedId === id,
    );
  expect([await toldOfIt(jonas), await toldOfIt(sara)]).toEqual([[], []]);
  const fresh = (await jonas.post("/messages", { recipientId: "user-sara" })).body.data;
  expect([fresh.id === id, (await jonas.get(`/messages/${fresh.id}`)).body.data]).toEqual([false, []]);
  const mia = createVisitor(platform);
  await mia.signIn("mia");
  expect((await mia.get(`/messages/${id}`)).status).toBe(404);
});

it("keeps the thread of an ended coaching read-only, and only for the coach", async () => {
  const { id } = (await jonas.post("/messages", { recipientId: "user-sara" })).body.data;
  await jonas.del("/users/me/coach?plans=keep");
  // He has left the company with her.
  expect((await jonas.get("/messages")).body.data).toEqual([]);
  expect((await sara.get(`/messages/${id}`)).body.data).not.toEqual([]);
  expect((await sara.post(`/messages/${id}`, { content: "Come back!" })).status).toBe(403);
});

it("changes no notification for an empty list of ids, and all without a list", async () => {
  const unread = async () =>
    (await jonas.get("/notifications")).body.filter(({ isRead }: { isRead: boolean }) => !isRead).length;
  const before = await unread();
  expect(before).toBeGreaterThan(0);
  await jonas.patch("/notifications", { ids: [] });
  expect(await unread()).toBe(before);
  await jonas.patch("/notifications", {});
  expect(await unread()).toBe(0);
  await jonas.del("/notifications", {});
  expect((await jonas.get("/notifications")).body).toEqual([]);
  expect((await sara.get("/notifications")).body).not.toEqual([]);
});

it("lists no more notifications than the inbox shows, and the newest ones", async () => {
  await jonas.patch("/notifications", {});
  const { id } = (await jonas.post("/messages", { recipientId: "user-sara" })).body.data;
  await sara.put("/coach/clients/user-jonas/steps-goal", { targetSteps: 9500 });
  for (let count = 0; count < 50; count++)
    await sara.post(`/messages/${id}`, { content: `Message ${count}` });
  await jonas.put(`/messages/${id}`);
  const inbox = (await jonas.get("/notifications")).body;
  expect(inbox).toHaveLength(50);
  expect(inbox.filter(({ isRead }: { isRead: boolean }) => !isRead)).toEqual([]);
});

it("refuses overlapping sessions, unless the first one was cancelled", async () => {
  const session = { coachId: "user-sara", clientId: "user-jonas", scheduledAt: "2031-05-06T10:00:00.000Z" };
  const { id } = (await sara.post("/sessions", session)).body.data;
  const half = { ...session, scheduledAt: "2031-05-06T10:30:00.000Z" };
  expect(await sara.post("/sessions", half)).toMatchObject({ status: 409, body: { code: "SLOT_TAKEN" } });
  await sara.put(`/sessions/${id}`, { status: "cancelled" });
  expect((await sara.post("/sessions", half)).status).toBe(201);
});

it("notifies the other side of each change of an appointment, also with a former client", async () => {
  const change = (who: typeof sara, fields: object) => who.put("/sessions/appointment-wish", fields);
  const newest = async (who: typeof sara) =>
    (await who.get("/notifications")).body.sort((a: Sent, b: Sent) =>
      b.createdAt.localeCompare(a.createdAt),
    )[0].type;
  await change(sara, { status: "scheduled" });
  expect(await newest(jonas)).toBe("appointment_confirmed");
  await change(sara, { scheduledAt: "2031-05-06T10:00:00.000Z", status: "scheduled" });
  expect(await newest(jonas)).toBe("appointment_rescheduled");
  await jonas.put("/sessions/appointment-wish", { status: "cancelled" });
  expect(await newest(sara)).toBe("appointment_cancelled");

  await jonas.del("/users/me/coach?plans=keep");
  expect((await change(sara, { status: "scheduled" })).status).toBe(200);
  expect((await sara.put("/sessions/appointment-wish/complete")).status).toBe(200);
});

it.each(["keep", "remove"])("lets a client leave the coach and %s the plans", async (plans) => {
  await jonas.del(`/users/me/coach?plans=${plans}`);
  const me = (await jonas.get("/users/me")).body;
  expect(me).toMatchObject({
    hasCoach: false,
    coach: null,
    storageChoiceAvailable: true,
    endedCoaching: { coachName: "Sara Lindt" },
  });
  const [plan] = (await jonas.get("/plans/active")).body.data;
  const program = (await jonas.get("/programs?mine=true")).body.data[0];
  expect([plan?.coachId, program?.canEdit]).toEqual(
    plans === "keep" ? ["user-jonas", true] : [undefined, undefined],
  );
  expect((await jonas.get("/plan-supplements")).body.data).toHaveLength(plans === "keep" ? 3 : 0);
  expect((await sara.get("/clients/user-jonas/progress")).status).toBe(403);
});

it("cancels future appointments when a coaching ends, and notifies both sides", async () => {
  const list = async () => (await sara.get("/sessions?coachId=user-sara&limit=200")).body.data;
  const ofJonas = async () => (await list()).filter(({ clientId }: Met) => clientId === "user-jonas");
  const news = async (who: typeof sara) =>
    (await who.get("/notifications")).body.filter(({ type }: Told) => type === "appointment_cancelled")
      .length;
  const others = async () => (await list()).filter(({ clientId }: Met) => clientId !== "user-jonas");
  const before = await others();
  await jonas.del("/users/me/coach?plans=keep");
  expect(new Set((await ofJonas()).map(({ status }: Met) => status))).toEqual(
    new Set(["cancelled", "completed"]),
  );
  expect([await news(jonas), await news(sara)]).toEqual([6, 6]);
  expect(await others()).toEqual(before);
});

it("replaces a day of a meal plan by a copy of another", async () => {
  const plan = (await sara.post("/plans/active", { clientId: "user-jonas", name: "New" })).body.data;
  const meal = { planId: plan.id, name: "Lunch", dayTypes: ["monday", "tuesday"] };
  const [monday] = (await sara.post("/plans/meals", meal)).body.data;
  const food = { planId: plan.id, planMealId: monday.id, foodId: "food-apple", quantity: 180, unit: "g" };
  expect((await sara.post("/plans/meal-assign", food)).body.data).toMatchObject({
    calories: 93.6,
    food: { id: "food-apple" },
  });
  const { meals } = (
    await sara.post("/plans/day-copy", { planId: plan.id, sourceDayType: "monday", targetDayType: "tuesday" })
  ).body.data;
  expect(meals).toMatchObject([
    { dayType: "monday", foods: [{ foodId: "food-apple" }] },
    { dayType: "tuesday", foods: [{ foodId: "food-apple" }] },
  ]);
  expect((await jonas.del(`/plans/active/${plan.id}`)).status).toBe(403);
});

it("adds a food to the meal of its `mealTiming`, and creates that meal if the day has none", async () => {
  const plan = (await sara.post("/plans/active", { clientId: "user-jonas", name: "New" })).body.data;
  for (const mealTiming of ["lunch", "dinner", "lunch"])
    await sara.post("/plans/meal-assign", {
      planId: plan.id,
      dayType: "monday",
      mealTiming,
      foodId: "food-apple",
    });
  const [{ meals }] = (await sara.get("/plans/active?clientId=user-jonas")).body.data;
  expect(meals.map(({ mealTiming, foods }: StoredPlanMeal) => [mealTiming, foods.length])).toEqual([
    ["lunch", 2],
    ["dinner", 1],
  ]);
});

it("requires both names in the report of a swapped exercise", async () => {
  const names = { oldExerciseName: "Lunge", newExerciseName: "Split squat" };
  expect((await jonas.post("/coach/exercise-swap-log", names)).status).toBe(200);
  expect((await jonas.post("/coach/exercise-swap-log", { oldExerciseName: "Lunge" })).status).toBe(400);
});

it("allows one pending coaching request, and none in device-only mode", async () => {
  const mia = createVisitor(platform);
  await mia.signIn("mia");
  const statusOf = async (visitor: typeof mia) =>
    (await visitor.get("/coaches?globalOnly=true")).body.data.existingCoachStatus;

  await mia.patch("/users/me/storage-mode", { mode: "local" });
  const refused = await mia.post("/coaches/user-sara/request");
  expect(refused.body.code).toBe("LOCAL_STORAGE_CONSENT_REQUIRED");
  await mia.patch("/users/me/storage-mode", { mode: "server" });
  expect(await statusOf(mia)).toBeNull();

  await mia.post("/coaches/user-sara/request");
  expect((await mia.post("/coaches/user-sara/request")).status).toBe(200);
  expect((await mia.post("/coaches/coach-lu/request")).body.code).toBe("REQUEST_PENDING");
  expect([await statusOf(mia), await statusOf(jonas)]).toEqual([{ status: "pending" }, { status: "active" }]);
  const asked = (await sara.get("/notifications")).body.filter(
    ({ type }: { type: string }) => type === "invite_pending",
  );
  expect(asked).toHaveLength(1);
  expect(await jonas.post("/coaches/coach-lu/request")).toMatchObject({
    status: 409,
    body: { code: "ALREADY_HAS_COACH" },
  });
});

it("updates only the sent fields of a coach's profile, and shows them in the directory", async () => {
  const PICTURE = "data:image/png;base64,iVBORw0KGgo=";
  const before = (await sara.get("/coaches/profile")).body.data;
  await sara.patch("/coaches/profile", { coachBio: "New", coachPricePerSession: null });
  await sara.post("/coaches/gallery", { imageBase64: PICTURE });
  const listed = (await jonas.get("/coaches")).body.data.coaches.find(
    ({ id }: { id: string }) => id === "user-sara",
  );
  expect(listed).toMatchObject({
    coachBio: "New",
    coachPricePerSession: null,
    coachLocation: before.coachLocation,
  });
  expect(listed.coachGallery).toEqual([...before.coachGallery, expect.any(String)]);

  const picture = { name: "First aid", imageBase64: PICTURE };
  const { coachCertificationImages } = (await sara.post("/coaches/certifications/image", picture)).body.data;
  expect(Object.keys(coachCertificationImages)).toContain("First aid");
  expect((await sara.post("/coaches/certifications/image", { ...picture, name: "Unknown" })).status).toBe(
    404,
  );
  await sara.del("/coaches/certifications/image", { name: "First aid" });
  expect((await sara.del("/coaches/certifications/image", { name: "First aid" })).status).toBe(404);
  expect((await jonas.get("/coaches/profile")).status).toBe(403);
});

it("syncs a coach's list of clients with the clients' records", async () => {
  const statusOf = async (id: string) =>
    (await sara.get("/coach/clients-overview")).body.data.find((one: { id: string }) => one.id === id)
      ?.assignmentStatus;
  const mia = createVisitor(platform);
  await mia.signIn("mia");
  expect([await statusOf("user-jonas"), await statusOf("user-mia")]).toEqual(["active", undefined]);
  await mia.post("/coaches/user-sara/request");
  await jonas.del("/users/me/coach?plans=keep");
  expect([await statusOf("user-jonas"), await statusOf("user-mia")]).toEqual(["inactive", "pending"]);
  const people = await platform.control.records("people");
  const row = { ...people.find(({ id }) => id === "user-mia"), id: "user-mia", coachId: "user-sara" };
  await platform.control.putRecord({ table: "people", row });
  expect(await statusOf("user-mia")).toBe("active");
});

it("lets only the issuer of a bill send a reminder", async () => {
  const { dueBills, outstanding } = (await sara.get("/coach/business-summary")).body.data;
  expect(outstanding).toBeGreaterThan(0);
  const { id } = dueBills.find(({ clientId }: { clientId: string }) => clientId === "user-jonas");
  expect((await sara.post(`/bills/${id}`, { mode: "remind" })).status).toBe(200);
  expect((await jonas.get("/notifications")).body[0]).toMatchObject({ type: "client_bill_reminder" });
  expect((await jonas.post(`/bills/${id}`, { mode: "remind" })).status).toBe(404);
});
