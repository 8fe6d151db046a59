/** @jest-environment node */
import type { StoredMeasurement } from "./resources/measurements";
import type { StoredPlanSupplement } from "./resources/supplements";
import { type RunningPlatform, startPlatform } from "./server";
import { createVisitor } from "./visitor";

let platform: RunningPlatform;
let daniel: ReturnType<typeof createVisitor>;
beforeAll(async () => {
  platform = await startPlatform({ quiet: true });
});
beforeEach(async () => {
  await platform.control.reset();
  daniel = await visitor("daniel");
});
afterAll(() => platform.close());

async function visitor(name: string, password?: string) {
  const one = createVisitor(platform);
  expect((await one.signIn(name, password)).status).toBe(200);
  return one;
}

interface Client {
  id: string;
  companyLeftAt: string | null;
  clientAssignments: { coachId: string }[];
}

const CLIENTS = "/companies/company-northlight/clients?limit=200";
const clientOf = async (id: string): Promise<Client> =>
  (await daniel.get(CLIENTS)).body.data.find((client: Client) => client.id === id);

it("moves a client with their plans to another coach of the company", async () => {
  const [sara, amira] = [await visitor("sara"), await visitor("coach-amira@example.com")];
  const statusFor = async (coach: typeof sara) =>
    (await coach.get("/coach/clients-overview")).body.data.find(({ id }: Client) => id === "user-jonas")
      ?.assignmentStatus;
  const move = (coachId: string) => daniel.post("/coach/clients/user-jonas/reassign", { coachId });
  expect([(await move("coach-amira")).status, (await move("coach-amira")).status]).toEqual([200, 200]);
  expect((await clientOf("user-jonas")).clientAssignments).toMatchObject([{ coachId: "coach-amira" }]);
  expect([await statusFor(amira), await statusFor(sara)]).toEqual(["active", "inactive"]);
  const [plan] = (await amira.get("/plans/active?clientId=user-jonas")).body.data;
  expect(plan.coachId).toBe("coach-amira");
  const sessions = (await sara.get("/sessions?coachId=user-sara&limit=200")).body.data;
  const coming = sessions.filter(
    ({ clientId, status }: { clientId: string; status: string }) =>
      clientId === "user-jonas" && status !== "completed" && status !== "cancelled",
  );
  expect(coming).toEqual([]);
  expect((await move("coach-pierre")).status).toBe(403);
  expect((await sara.post("/coach/clients/user-jonas/reassign", { coachId: "user-sara" })).status).toBe(403);
});

it("lets a client's previous coach read the old chat, but none of the client's data", async () => {
  const [sara, jonas] = [await visitor("sara"), await visitor("jonas")];
  const { id } = (await jonas.post("/messages", { recipientId: "user-sara" })).body.data;
  await sara.put(`/messages/${id}`);
  await jonas.post(`/messages/${id}`, { content: "Is tomorrow still on?" });
  await daniel.post("/coach/clients/user-jonas/reassign", { coachId: "coach-elena" });
  const unread = async () => (await sara.get("/coach/dashboard/messages")).body.data.totalUnread;
  expect(await unread()).toBe(1);
  await sara.put(`/messages/${id}`);
  expect(await unread()).toBe(0);
  expect((await sara.get("/clients/user-jonas/progress")).status).toBe(403);
  const { data } = (await sara.get("/coach/clients-overview")).body;
  const listed = data.find((client: Client) => client.id === "user-jonas");
  expect(listed).toMatchObject({ assignmentStatus: "inactive" });
  expect(listed).not.toHaveProperty("complianceRate");

  // Back with Sara, both go on where they were.
  await daniel.post("/coach/clients/user-jonas/reassign", { coachId: "user-sara" });
  expect((await sara.get("/clients/user-jonas/progress")).status).toBe(200);
  expect((await jonas.post("/messages", { recipientId: "user-sara" })).body.data.id).toBe(id);
  expect((await jonas.post(`/messages/${id}`, { content: "Hello again" })).status).toBe(201);
});

it("keeps a client's plans from a previous coach who is deleted, and voids the open bills", async () => {
  const [alex, jonas] = [await visitor("alex"), await visitor("jonas")];
  const had = async () => {
    const read = async (path: string) => (await jonas.get(path)).body.data;
    const [plan] = await read("/plans/active");
    const supplements = (await read("/plan-supplements")).map(
      ({ dosage, supplement }: StoredPlanSupplement) => [dosage, supplement?.name],
    );
    return [plan?.meals, supplements, (await read("/nutrition-profile")).targetCalories];
  };
  const greens = { clientId: "user-jonas", supplementId: "supplement-sara-greens" };
  await (await visitor("sara")).post("/plan-supplements", greens);
  const before = await had();
  await daniel.post("/coach/clients/user-jonas/reassign", { coachId: "coach-elena" });
  await alex.del("/superadmin/users/user-sara");
  expect(await had()).toEqual(before);

  const bills = (await jonas.get("/bills/mine")).body.data;
  const statusOf = (wanted: string) => bills.find(({ id }: Client) => id === wanted)?.status;
  expect([statusOf("bill-open"), statusOf("bill-paid")]).toEqual(["void", "paid"]);
  expect((await jonas.post("/bills/bill-open/report-paid")).status).toBe(409);
});

it("notifies client and new coach, and refuses to reassign a client without a coach", async () => {
  const [sara, elena] = [await visitor("sara"), await visitor("coach-elena@example.com")];
  const news = async (who: typeof sara) =>
    (await who.get("/notifications")).body.filter(
      ({ type }: { type: string }) => type === "client_coach_changed",
    );
  await sara.del("/coach/user-sara/clients/client-hanna?plans=keep");
  const move = await daniel.post("/coach/clients/client-hanna/reassign", { coachId: "coach-elena" });
  expect(move).toMatchObject({ status: 409, body: { error: /has ended/ } });
  expect(await news(elena)).toEqual([]);

  await daniel.put("/clients/client-hanna", { coachId: "coach-elena" });
  await daniel.post("/coach/clients/user-jonas/reassign", { coachId: "coach-elena" });
  const told = (await news(elena)).map(({ relatedId }: { relatedId: string }) => relatedId);
  expect(told.sort()).toEqual(["client-hanna", "user-jonas"]);
  expect([await news(await visitor("hanna@example.com")), await news(await visitor("jonas"))]).toMatchObject([
    [{ title: "Your coach" }],
    [{ title: "Your coach" }],
  ]);
});

it("gives the owner read-only access to the data of a client who has left", async () => {
  const remove = () => daniel.post("/company/clients/user-jonas/remove", { plans: "keep" });
  expect([(await remove()).status, (await remove()).status]).toEqual([200, 404]);
  expect(await clientOf("user-jonas")).toMatchObject({
    companyLeftAt: expect.any(String),
    clientAssignments: [],
  });
  expect((await daniel.get("/clients/user-jonas/progress")).status).toBe(200);
  expect((await daniel.put("/clients/user-jonas", { name: "Jon" })).status).toBe(403);
  const jonas = await visitor("jonas");
  expect((await jonas.get("/plans/active")).body.data).toMatchObject([{ coachId: "user-jonas" }]);
});

it("hides what a former client has entered since leaving, until the client is back", async () => {
  const jonas = await visitor("jonas");
  const date = new Date().toISOString().slice(0, 10);
  const weigh = (weight: number, on = date) => jonas.post("/measurements", { date: on, weight });
  const { id } = (await weigh(80)).body.data;
  await jonas.post("/daily-logs", { date, sleepHours: 7 });
  const seen = async () => {
    const read = async (path: string) => (await daniel.get(path)).body;
    const { summary, measurements } = await read("/clients/user-jonas/progress");
    const { data } = await read(`/daily-logs?userId=user-jonas&date=${date}`);
    const photos = measurements.flatMap((one: StoredMeasurement) => one.photos ?? []);
    return [summary.latestWeight, measurements.length, photos.length, data.lifestyleMetrics.sleepHours];
  };
  const before = await seen();
  expect(before).toMatchObject([80, expect.any(Number), expect.any(Number), 7]);

  await jonas.del("/users/me/coach?plans=keep");
  await jonas.patch("/measurements", { id, weight: 85 });
  await weigh(90);
  await weigh(91, "2020-01-01");
  await jonas.post("/photos", {
    measurementId: id,
    angle: "front",
    imageBase64: "data:image/png;base64,iVBO",
  });
  await jonas.post("/daily-logs", { date, sleepHours: 4 });
  expect(await seen()).toEqual(before);

  await daniel.put("/clients/user-jonas", { coachId: "user-sara" });
  await jonas.post("/coaches/user-sara/request");
  const sara = await visitor("sara");
  await sara.put("/coach/clients/user-jonas/assignment", { status: "active" });
  expect((await seen())[3]).toBe(4);
});

it("hides what a former client has entered with a later coach, also after that coaching", async () => {
  const [sara, jonas, alex] = [await visitor("sara"), await visitor("jonas"), await visitor("alex")];
  const weigh = (weight: number) =>
    jonas.post("/measurements", { date: new Date().toISOString().slice(0, 10), weight });
  const seenBy = async (who: typeof sara) =>
    (await who.get("/clients/user-jonas/progress")).body.summary.latestWeight;
  await weigh(80);
  await alex.patch("/superadmin/users/user-sara", { companyId: null });
  await weigh(90);
  expect([await seenBy(sara), await seenBy(daniel)]).toEqual([90, 80]);
  const { companyLeftAt } = await clientOf("user-jonas");
  await jonas.del("/users/me/coach?plans=keep");
  expect(await seenBy(daniel)).toBe(80);
  expect(await clientOf("user-jonas")).toMatchObject({ companyLeftAt });
});

it("keeps a client in the company when the coaching ends, until the client leaves", async () => {
  const sara = await visitor("sara");
  await sara.del("/coach/user-sara/clients/user-jonas?plans=keep");
  expect(await clientOf("user-jonas")).toMatchObject({ companyLeftAt: null, clientAssignments: [] });
  await daniel.put("/clients/user-jonas", { coachId: "user-daniel" });
  await (await visitor("jonas")).del("/users/me/coach?plans=keep");
  expect(await clientOf("user-jonas")).toMatchObject({ companyLeftAt: expect.any(String) });
});

it.each([
  ["keep", ["client-sofia"]],
  ["remove", []],
])("treats the owner's plans like the coach's when a client is removed (%s)", async (plans, owners) => {
  await daniel.post("/plans/active", { clientId: "client-sofia", name: "From the owner" });
  await daniel.post("/company/clients/client-sofia/remove", { plans });
  const made = (await platform.control.records("plans")) as unknown as {
    clientId: string;
    coachId: string;
  }[];
  expect(made.flatMap((plan) => (plan.clientId === "client-sofia" ? plan.coachId : []))).toEqual(owners);
});

it("sends an offer to former clients who agreed, once in a week", async () => {
  expect((await daniel.get("/company/offers")).body.data).toEqual({
    reachableCount: 1,
    formerCount: 4,
    withoutConsentCount: 2,
    recentlyOfferedCount: 1,
    cooldownDays: 7,
  });
  const offer = { title: "Come back", body: "The first month is free" };
  const send = (fields?: object) => daniel.post("/company/offers", { ...offer, ...fields });
  expect((await send({ clientIds: ["client-pavel"] })).status).toBe(409);
  expect((await send()).body.data).toEqual({ sent: 1 });
  expect((await send()).status).toBe(409);
  const greta = await visitor("greta@example.com");
  expect((await greta.get("/notifications")).body).toMatchObject([{ ...offer, type: "company_offer" }]);
});

it("creates coaches who can sign in, and removes them together with their clients", async () => {
  const fields = {
    name: "Nora Lind",
    email: "Nora@example.com",
    password: "eight888",
    specialization: "yoga",
  };
  const { id } = (await daniel.post("/company/coaches", fields)).body.data;
  expect((await daniel.post("/company/coaches", fields)).body.code).toBe("EMAIL_TAKEN");
  const changed = await daniel.patch(`/company/coaches/${id}`, {
    password: "nine99999",
    specialization: null,
  });
  expect(changed.body.data).toMatchObject({ name: "Nora Lind", specialization: null });
  const nora = await visitor("nora@example.com", "nine99999");
  await daniel.put("/clients/client-clara", { coachId: id });

  expect((await daniel.del(`/company/coaches/${id}`)).status).toBe(200);
  expect((await daniel.del(`/company/coaches/${id}`)).status).toBe(404);
  expect((await daniel.del("/company/coaches/user-daniel")).status).toBe(409);
  expect(await clientOf("client-clara")).toMatchObject({ companyLeftAt: expect.any(String) });
  expect((await nora.get("/coach/clients-overview")).body.data).toMatchObject([{ id: "client-clara" }]);
});

it("gives the owner a personal chat with own clients, and the company's chat with all others", async () => {
  const open = async (recipientId: string) =>
    (await daniel.post("/messages", { recipientId, scope: "company" })).body.data;
  expect((await open("user-tom")).companyId).toBeNull();
  const gym = await open("client-clara");
  expect(gym.companyId).toBe("company-northlight");
  expect((await (await visitor("sara")).get("/messages")).body.data).toHaveLength(1);

  // The coach's page counts only what the coach's chats hold.
  await (await visitor("clara@example.com")).post(`/messages/${gym.id}`, { content: "Who has the key?" });
  expect((await daniel.get("/coach/dashboard/messages")).body.data.totalUnread).toBe(0);
});

it("merges the two chats of a client when the owner becomes their coach", async () => {
  const jonas = await visitor("jonas");
  const chats = async () =>
    (await jonas.get("/messages")).body.data.map((one: { id: string; companyId: string | null }) => [
      one.id,
      one.companyId,
    ]);
  const open = async () =>
    (await daniel.post("/messages", { recipientId: "user-jonas", scope: "company" })).body.data.id;
  const gym = await open();
  const move = (coachId: string) => daniel.post("/coach/clients/user-jonas/reassign", { coachId });
  await move("user-daniel");
  expect(await chats()).toEqual([[gym, null]]);
  expect((await jonas.post("/messages", { recipientId: "user-daniel" })).body.data.id).toBe(gym);
  expect(await open()).toBe(gym);

  await move("coach-elena");
  expect(await chats()).toEqual([[gym, "company-northlight"]]);
  expect((await daniel.post(`/messages/${gym}`, { content: "Elena looks after you now" })).status).toBe(201);

  await daniel.post("/company/clients/user-jonas/remove", { plans: "keep" });
  expect(await chats()).toEqual([]);
  expect((await jonas.post(`/messages/${gym}`, { content: "Nobody reads this" })).status).toBe(404);
  expect((await jonas.post("/messages", { recipientId: "user-daniel", scope: "company" })).status).toBe(403);
});

it("passes the company's chats on to a new owner, but not those with the old one's clients", async () => {
  const [sara, alex] = [await visitor("sara"), await visitor("alex")];
  const [clara, tom] = [await visitor("clara@example.com"), await visitor("tom")];
  const open = async (owner: typeof sara, recipientId: string) =>
    (await owner.post("/messages", { recipientId, scope: "company" })).body.data.id;
  const [gym, own] = [await open(daniel, "client-clara"), await open(daniel, "user-tom")];
  await daniel.post(`/messages/${gym}`, { content: "Closed on Monday" });
  await alex.patch("/superadmin/users/user-sara", { isCompanyOwner: true });
  await alex.patch("/superadmin/users/user-daniel", { isCompanyOwner: false });

  await clara.post(`/messages/${gym}`, { content: "Who has the key?" });
  const told = async (who: typeof sara) =>
    (await who.get("/notifications")).body.some(({ body }: { body: string }) => body === "Who has the key?");
  expect([await told(sara), await told(daniel)]).toEqual([true, false]);
  expect([
    (await sara.get(`/messages/${gym}`)).status,
    (await daniel.get(`/messages/${gym}`)).status,
  ]).toEqual([200, 404]);
  expect((await clara.get("/messages")).body.data).toContainEqual(
    expect.objectContaining({ id: gym, otherUser: expect.objectContaining({ id: "user-sara" }) }),
  );

  // An owner who reads the chat doesn't mark the former owner's message as read for the client.
  const unreadFor = async (who: typeof sara) =>
    (await who.get("/messages")).body.data.find(({ id }: { id: string }) => id === gym).unreadCount;
  expect(await unreadFor(sara)).toBe(1);
  await sara.put(`/messages/${gym}`);
  expect([await unreadFor(sara), await unreadFor(clara)]).toEqual([0, 1]);

  expect((await tom.post(`/messages/${own}`, { content: "Still on?" })).status).toBe(201);
  expect((await daniel.get(`/messages/${own}`)).status).toBe(200);
  expect((await sara.get(`/messages/${own}`)).status).toBe(404);
  expect(await open(sara, "user-tom")).not.toBe(own);
});

it.each([
  [
    "is one no more",
    (alex: typeof daniel) => alex.patch("/superadmin/users/user-daniel", { isCompanyOwner: false }),
  ],
  ["is gone", (alex: typeof daniel) => alex.del("/superadmin/users/user-daniel")],
])("merges the chats of a coach who becomes the owner, once the former owner %s", async (_how, end) => {
  const [alex, sara, jonas] = [await visitor("alex"), await visitor("sara"), await visitor("jonas")];
  const chats = async (who: typeof sara) => {
    const { data } = (await who.get("/messages")).body;
    return data.map(({ id, companyId }: { id: string; companyId: string | null }) => [id, companyId]);
  };
  const [[own]] = await chats(sara);
  const [gym] = (await chats(jonas)).find(([id]: string[]) => id !== own);
  await alex.patch("/superadmin/users/user-sara", { isCompanyOwner: true });
  // As long as there are two, the other one writes for the gym, and what the coach and the client write is theirs.
  expect(await chats(jonas)).toHaveLength(2);
  expect((await daniel.get(`/messages/${own}`)).status).toBe(404);
  await end(alex);
  expect([await chats(jonas), await chats(sara)]).toEqual([[[gym, null]], [[gym, null]]]);

  await jonas.post(`/messages/${gym}`, { content: "My knee hurts" });
  const { id } = (await sara.post("/messages", { recipientId: "user-jonas", scope: "company" })).body.data;
  const said = (await sara.get(`/messages/${id}`)).body.data.map(
    ({ content }: { content: string }) => content,
  );
  expect([said[0], said.at(-1)]).toEqual([expect.stringMatching(/^Welcome to Northlight/), "My knee hurts"]);
});

it("updates a company, and applies an uploaded logo only once it is saved", async () => {
  const url = "/companies/company-northlight";
  const { logoUrl, coachCount } = (await daniel.get("/company/billing")).body.data;
  expect(coachCount).toBe(8);
  const form = new FormData();
  form.append("logo", new Blob(["x"], { type: "image/png" }), "logo.png");
  const cookies = [...daniel.cookies].map((pair) => pair.join("=")).join("; ");
  const headers = { Cookie: cookies, "expo-origin": "korvane://" };
  const sent = await fetch(`${platform.origin}/api/company/logo`, { method: "POST", headers, body: form });
  const uploaded = (await sent.json()).data.logoUrl;
  expect((await fetch(platform.origin + uploaded)).headers.get("content-type")).toBe("image/png");
  expect((await daniel.get("/company/billing")).body.data.logoUrl).toBe(logoUrl);
  expect((await daniel.put(url, { logoUrl: uploaded, accentColor: "#0088b0" })).status).toBe(200);
  expect((await daniel.put(url, { accentColor: "#0088B0" })).status).toBe(400);
  expect((await daniel.get("/company/billing")).body.data).toMatchObject({
    name: "Northlight Training",
    logoUrl: uploaded,
    accentColor: "#0088b0",
  });
  expect((await (await visitor("sara")).put(url, { name: "Sara's" })).status).toBe(403);
});

it("enables payouts once a country is chosen and the provider's setup is finished", async () => {
  const step = (fields: object) => daniel.post("/payments/connect", fields);
  expect((await step({ action: "onboard" })).body.code).toBe("NO_COUNTRY");
  await step({ action: "set_country", countryCode: "CH" });
  const { url } = (await step({ action: "onboard" })).body.data;
  expect((await daniel.get("/payments/connect")).body.data).toMatchObject({
    currency: "chf",
    connectReady: false,
  });
  expect((await daniel.post("/bills", { title: "May", amount: 40 })).body.data.currency).toBe("chf");
  expect((await daniel.get("/bills")).body.data.summary).toMatchObject({ currency: "chf", openAmount: 40 });
  expect((await fetch(url, { method: "POST" })).status).toBe(200);
  expect((await daniel.get("/payments/connect")).body.data.connectReady).toBe(true);
});

it("keeps the owner's plans for clients who left with their coach when the company is deleted", async () => {
  const [alex, jonas] = [await visitor("alex"), await visitor("jonas")];
  const { id } = (await daniel.post("/plans/active", { clientId: "user-jonas", name: "From the owner" })).body
    .data;
  await alex.patch("/superadmin/users/user-sara", { companyId: null });
  await daniel.del("/companies/company-northlight", { confirmName: "Northlight Training" });
  expect((await jonas.get("/plans/active")).body.data).toContainEqual(
    expect.objectContaining({ id, coachId: "user-sara" }),
  );
});

it.each([
  [
    "has handed the company over",
    { "user-sara": { isCompanyOwner: true }, "user-daniel": { isCompanyOwner: false } },
    "user-sara",
  ],
  ["was the first to go", { "user-daniel": { companyId: null, isCompanyOwner: false } }, "client-clara"],
  ["still owns it", {}, "client-clara"],
])(
  "keeps plans for other coaches' clients when the account of an owner who %s is deleted",
  async (_how, steps, heir) => {
    const [alex, sofia] = [await visitor("alex"), await visitor("sofia@example.com")];
    for (const clientId of ["client-sofia", "client-clara"])
      await daniel.post("/plans/active", { clientId, name: "From the owner" });
    const program = (await daniel.post("/programs", { title: "From the owner" })).body.data.id;
    await daniel.post(`/programs/${program}/routines`, { name: "Day A" });
    await daniel.post(`/programs/${program}/assign`, { clientId: "client-sofia" });
    for (const [id, fields] of Object.entries(steps)) await alex.patch(`/superadmin/users/${id}`, fields);
    await alex.del("/superadmin/users/user-daniel");
    expect((await sofia.get("/plans/active")).body.data).toContainEqual(
      expect.objectContaining({ name: "From the owner", coachId: "coach-elena" }),
    );
    expect((await sofia.get("/programs")).body.data).toContainEqual(
      expect.objectContaining({ title: "From the owner", createdById: "coach-elena" }),
    );
    const clara = await visitor("clara@example.com");
    expect((await clara.get("/plans/active")).body.data).toMatchObject([{ coachId: heir }]);
  },
);

it("deletes a company with its coaches and clients, but not former clients", async () => {
  const sara = await visitor("sara");
  const remove = (confirmName: string) => daniel.del("/companies/company-northlight", { confirmName });
  expect((await remove("northlight training")).status).toBe(400);
  expect((await remove("Northlight Training")).status).toBe(200);
  expect((await sara.get("/users/me")).status).toBe(401);
  const signIn = async (name: string) => (await createVisitor(platform).signIn(name)).status;
  expect([await signIn("daniel"), await signIn("clara@example.com")]).toEqual([401, 401]);
  expect(await signIn("greta@example.com")).toBe(200);
});
