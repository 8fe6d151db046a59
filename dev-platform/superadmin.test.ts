/** @jest-environment node */
import { type RunningPlatform, startPlatform } from "./server";
import { createVisitor } from "./visitor";

let platform: RunningPlatform;
let alex: ReturnType<typeof createVisitor>;
const signedIn = async (who: string, password?: string) => {
  const visitor = createVisitor(platform);
  const { status } = await visitor.signIn(who, password);
  return { ...visitor, status };
};

beforeAll(async () => {
  platform = await startPlatform({ quiet: true });
});
beforeEach(async () => {
  await platform.control.reset();
  alex = await signedIn("alex");
});
afterAll(() => platform.close());

it("opens the console to superadmins alone", async () => {
  const daniel = await signedIn("daniel");
  for (const path of ["/superadmin/stats", "/superadmin/users", "/superadmin/errors", "/feedback"]) {
    expect([path, (await daniel.get(path)).status]).toEqual([path, 403]);
    expect([path, (await alex.get(path)).status]).toEqual([path, 200]);
  }
});

it("creates accounts, updates only the sent fields, and deletes them with their sessions", async () => {
  const account = { name: "Nora", email: "Nora@example.com", password: "long enough", role: "coach" };
  const { id } = (await alex.post("/superadmin/users", account)).body.data;
  expect((await alex.post("/superadmin/users", account)).body).toMatchObject({ code: "EMAIL_TAKEN" });
  const nora = await signedIn("nora@example.com", account.password);
  expect(nora.status).toBe(200);

  await alex.patch(`/superadmin/users/${id}`, { phone: "1", bio: "Rows", companyId: "company-conti" });
  await alex.patch(`/superadmin/users/${id}`, { phone: null });
  const rows = async () => (await alex.get("/superadmin/coaches?limit=3")).body;
  expect((await rows()).data[0]).toMatchObject({
    name: "Nora",
    phone: null,
    bio: "Rows",
    company: { name: "Conti Movimento" },
  });
  expect((await rows()).total).toBeGreaterThan(3);

  await alex.del(`/superadmin/users/${id}`);
  expect((await nora.get("/users/me")).status).toBe(401);
});

it("refuses to change the role of a coach with clients, and then saves no other field either", async () => {
  const change = () => alex.patch("/superadmin/users/user-sara", { name: "Sara L.", role: "client" });
  expect(await change()).toMatchObject({ status: 409, body: { error: /still coaches clients/ } });
  const sara = await signedIn("sara");
  expect((await sara.get("/users/me")).body).toMatchObject({ name: "Sara Lindt", role: "coach" });
  const clients = (await sara.get("/coach/clients-overview")).body.data;
  for (const { id } of clients) await sara.del(`/coach/user-sara/clients/${id}?plans=keep`);
  expect((await change()).status).toBe(200);
});

it("ends the coaching, or the pending request, of a client who becomes a coach", async () => {
  const sara = await signedIn("sara");
  const coachings = async () =>
    (await sara.get("/coach/clients-overview")).body.data.flatMap(
      ({ id, assignmentStatus }: { id: string; assignmentStatus: string }) =>
        ["user-jonas", "client-zeynep"].includes(id) ? [[id, assignmentStatus]] : [],
    );
  expect(await coachings()).toEqual([
    ["client-zeynep", "pending"],
    ["user-jonas", "active"],
  ]);
  for (const id of ["user-jonas", "client-zeynep"]) {
    const { status } = await alex.patch(`/superadmin/users/${id}`, { role: "coach" });
    expect(status).toBe(200);
  }
  expect(await coachings()).toEqual([["user-jonas", "inactive"]]);
  expect((await sara.get("/coach/clients/user-jonas/today")).status).toBe(403);
  const jonas = await signedIn("jonas");
  expect((await jonas.get("/users/me")).body).toMatchObject({ role: "coach", hasCoach: false });
});

it("removes a former coach from the directory, and declines their pending requests", async () => {
  const mia = await signedIn("mia");
  const offered = async () =>
    (await mia.get("/coaches")).body.data.coaches.some(({ id }: { id: string }) => id === "coach-lu");
  const isWaiting = async () => (await mia.get("/users/me")).body.awaitingCoachApproval;
  await mia.post("/coaches/coach-lu/request");
  expect([await offered(), await isWaiting()]).toEqual([true, true]);
  expect((await alex.patch("/superadmin/users/coach-lu", { role: "client" })).status).toBe(200);
  expect([await offered(), await isWaiting()]).toEqual([false, false]);
});

it("keeps the clients of a coach who changes the company as former clients of the old one", async () => {
  const daniel = await signedIn("daniel");
  const leftAt = async () =>
    (await daniel.get("/companies/company-northlight/clients?limit=200")).body.data.find(
      ({ id }: { id: string }) => id === "user-jonas",
    )?.companyLeftAt;
  const move = (companyId: string) => alex.patch("/superadmin/users/user-sara", { companyId });
  await move("company-northlight");
  expect(await leftAt()).toBeNull();
  await move("company-conti");
  expect(await leftAt()).toEqual(expect.any(String));
});

it("deletes a company with its coaches and clients after its exact name was sent", async () => {
  const people = async () =>
    (await alex.get("/superadmin/users?limit=500")).body.data.map((one: { id: string }) => one.id);
  const remove = (confirmName: string) =>
    alex.del("/superadmin/companies/company-northlight", { confirmName });
  expect((await remove("northlight training")).status).toBe(400);
  expect(await people()).toContain("user-sara");
  expect((await remove("Northlight Training")).status).toBe(200);
  const left = await people();
  expect(left).not.toContain("user-sara");
  expect(left).not.toContain("user-jonas");
  expect(left).toEqual(expect.arrayContaining(["user-mia", "client-greta"]));
});

it("groups reported errors, and reopens a resolved one when it recurs", async () => {
  const anybody = createVisitor(platform);
  const report = () =>
    anybody.post("/observability/errors", {
      source: "render",
      name: "TypeError",
      message: "x is null",
      route: "/today",
      stack: null,
      method: null,
      statusCode: null,
      locale: null,
    });
  await report();
  await report();
  const listed = async (query = "") => (await alex.get(`/superadmin/errors${query}`)).body.data.events[0];
  const { id, ...group } = await listed("?source=boundary");
  expect(group).toMatchObject({ source: "boundary", occurrences: 2 });
  await alex.patch("/superadmin/errors", { id, resolved: true });
  expect((await listed()).id).not.toBe(id);
  expect((await listed("?includeResolved=true")).id).toBe(id);
  await report();
  expect(await listed()).toMatchObject({ id, occurrences: 3, resolvedAt: null });
});

it("counts the latest consent of each person", async () => {
  const figures = async () => (await alex.get("/superadmin/consent?days=30")).body.data;
  const before = await figures();
  const mia = await signedIn("mia");
  for (const marketing of [true, false])
    await mia.post("/consent", {
      choices: { necessary: true, functional: true, analytics: true, marketing },
      source: "banner",
      anonId: "phone",
      version: 1,
    });
  expect(await figures()).toMatchObject({
    decidedIdentities: before.decidedIdentities + 1,
    totalDecisions: before.totalDecisions + 2,
    marketingAudience: before.marketingAudience,
    partial: before.partial + 1,
  });
});

it("shows a shared recipe to others once a superadmin has approved it", async () => {
  const mia = await signedIn("mia");
  const ben = await signedIn("ben");
  const recipe = { title: "Barley salad", isPrivate: false, status: "approved", cuisine: "alpine" };
  const { id } = (await mia.post("/recipes", recipe)).body.data;
  const isSeenBy = async (visitor: typeof alex, query = "") =>
    (await visitor.get(`/recipes?limit=200${query}`)).body.data.recipes.some(
      (one: { id: string }) => one.id === id,
    );
  expect([await isSeenBy(ben), await isSeenBy(alex, "&pending=1")]).toEqual([false, true]);
  expect((await mia.patch(`/recipes/${id}`, { status: "approved" })).status).toBe(403);
  await mia.put(`/recipes/${id}`, { status: "approved" });
  expect(await isSeenBy(ben)).toBe(false);

  await alex.patch(`/recipes/${id}`, { status: "approved" });
  await alex.put(`/recipes/${id}`, { cuisine: null });
  expect([await isSeenBy(ben), await isSeenBy(alex, "&pending=1")]).toEqual([true, false]);
  expect((await ben.get(`/recipes/${id}`)).body.data).toMatchObject({ title: "Barley salad", cuisine: null });
});
