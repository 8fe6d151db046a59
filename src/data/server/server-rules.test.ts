// Tries the rules of `docs/server.md` with the app's own requests: on the development platform, or on the server that
// `npm run check-server` names. It writes into the accounts of a client and their coach, mostly on days long ago, and
// deletes what it can.
import { isBillOpen } from "@/domain/bills";
import { parseDayKey, shiftedDay, utcNoonOf } from "@/domain/dates";
import { normalizeDayMetricPreferences } from "@/domain/day/day-metrics";
import { mergeDailyLogNotes, readDailyLogNotesObject } from "@/domain/day/day-notes";
import { buildMusculatureStatus } from "@/domain/day/muscle-groups";
import type { DailyLogUpsert } from "@/domain/day/records";
import { coachConversations } from "@/domain/messages/records";
import { createFormFromProfile, previewTargets } from "@/domain/nutrition/calculator-form";
import { DEFAULT_ANSWERS } from "@/domain/onboarding/answers";
import { answersForStep, stepsForUser } from "@/domain/onboarding/steps";
import type { InboxNotification } from "@/domain/records";
import { asArray, idIn, type Reply, unwrap } from "@/domain/replies";
import { readBillList } from "@/domain/staff/issued-bills";
import type { ClientToday, CoachClient, CoachMatch } from "@/domain/staff/records";
import { musclesWorkedIn } from "@/domain/training/session-muscles";
import { isoNow, now } from "@/platform/clock";
import { randomBytes, randomId } from "@/platform/random";
import { API_ORIGIN } from "@/platform/server-origin";
import * as timeZone from "@/platform/time-zone";
import type { OutboxRow } from "@/sync/changes/outbox-row";
import { OUTBOX, type SendableType } from "@/sync/changes/outbox-table";
import { DEMO_PASSWORD } from "../../../dev-platform/demo/accounts";
import { type RunningPlatform, startPlatform } from "../../../dev-platform/server";
import { createVisitor, patiently } from "../../../dev-platform/visitor";
import { writeLocalDataOwner } from "../device/data-owner";
import { changedAt } from "../device/edit-times";
import { fetchable } from "../device/export-file";
import { isRefusal } from "../device/failure-kinds";
import { isSamePicture } from "../device/pending-photos";
import { downloadAsDataUrl, isPictureGone, isPictureRefused } from "../device/photo-download";
import { recordOrNull } from "../device/programs/server-programs";
import { api } from "./api";
import { authClient } from "./auth-client";
import { backup } from "./endpoints/backup";
import { billing } from "./endpoints/billing";
import { body } from "./endpoints/body";
import { clients } from "./endpoints/clients";
import { dailyLogs } from "./endpoints/daily-logs";
import { integrations } from "./endpoints/integrations";
import { library } from "./endpoints/library";
import { messages } from "./endpoints/messages";
import { nutrition } from "./endpoints/nutrition";
import { plans } from "./endpoints/plans";
import { platform } from "./endpoints/platform";
import { programs } from "./endpoints/programs";
import { routineExercises } from "./endpoints/routine-exercises";
import { routines } from "./endpoints/routines";
import { ignoreNotFound } from "./endpoints/row";
import { users } from "./endpoints/users";
import { workoutLogs } from "./endpoints/workout-logs";
import { parseReplyPieces } from "./exchange";
import { runConcurrently } from "./run-concurrently";

const { KORVANE_SERVER: otherServer } = process.env;
const accounts: Record<string, string | undefined> = otherServer ? process.env : {};
const {
  KORVANE_CLIENT: clientAddress = "jonas@example.com",
  KORVANE_COACH: coachAddress = "sara@example.com",
  KORVANE_PASSWORD: password = DEMO_PASSWORD,
} = accounts;

const DAY = "2001-02-03";
/** Where a day begins first and last. */
const ZONES = ["Pacific/Kiritimati", "Pacific/Pago_Pago"];
/** A grey pixel. */
const JPEG =
  "/9j/2wBDAAEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQH/wAALCAABAAEBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAAAP/EABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAIAQEAAD8AP//Z";
/** A black one. */
const OTHER_JPEG = JPEG.replace("AAP/E", "ACv/E").replace("AP//Z", "AAA//2Q==");
const PHOTO = { angle: "front", imageBase64: `data:image/jpeg;base64,${JPEG}` };

let ownPlatform: RunningPlatform | undefined;
let origin: string;
/** The client's id. The app's own requests are the client's. */
let me: string;
let coachId: string;
let coach: ReturnType<typeof createVisitor>;
/** The requests of a probe with their responses. */
const exchanges: string[] = [];
const cleanUps: (() => Promise<unknown>)[] = [];
/** Accounts that are deleted in the end. */
const newcomers: (typeof coach)[] = [];
/** The notifications that both accounts had before. */
let known: (string | undefined)[] | undefined;

const shortened = (text: string) =>
  text.length > 600 ? `${text.slice(0, 300)} … ${text.slice(-300)}` : text;

/** The id of the account. If the sign-in fails, only the response is shown: the request has the password. */
async function signedIn(email: string, signIn: () => Promise<{ id: string } | undefined>): Promise<string> {
  const user = await signIn().catch(() => undefined);
  if (!user) throw new Error(`${email} can't sign in: ${exchanges.at(-1)?.split("\n  ")[1]}`);
  return user.id;
}

beforeAll(async () => {
  if (!otherServer) ownPlatform = await startPlatform({ quiet: true });
  origin = otherServer ?? ownPlatform?.origin ?? "";
  const { fetch } = globalThis;
  globalThis.fetch = (async (address, init) => {
    const url = String(address).replace(API_ORIGIN, origin);
    const sent = `${init?.method ?? "GET"} ${url.replace(origin, "")} ${init?.body ?? ""}`;
    const response = await fetch(url, init).catch((error) => {
      exchanges.push(`${shortened(sent)}\n  ${error.cause?.message ?? "no response"}`);
      throw error;
    });
    const type = response.headers.get("content-type") ?? "";
    const received = /json|text/.test(type) ? await response.clone().text() : type;
    exchanges.push(`${shortened(sent)}\n  ${response.status} ${shortened(received)}`);
    return response;
  }) as typeof fetch;

  me = await signedIn(clientAddress, async () => {
    const { data } = await authClient.signIn.email({ email: clientAddress, password });
    return data?.user;
  });
  writeLocalDataOwner(me);
  // Without a time zone, a server may take the client's or its own.
  coach = createVisitor({ origin }, "UTC");
  coachId = await signedIn(coachAddress, async () => (await coach.signIn(coachAddress, password)).body?.user);
  const { status } = await coach.get(`/coach/clients/${me}/steps-goal`);
  if (status === 403) throw new Error(`${coachAddress} isn't the coach of ${clientAddress}`);
  known = (await inboxes()).flat();
});
afterEach(async () => {
  jest.restoreAllMocks();
  await runConcurrently(cleanUps.splice(0), async (cleanUp) => void (await cleanUp().catch(() => undefined)));
});
afterAll(async () => {
  await Promise.all(newcomers.map((newcomer) => newcomer.del("/users/me").catch(() => undefined)));
  if (known) await removeNews().catch(() => undefined);
  await ownPlatform?.close();
});

const inboxes = async () => {
  const lists = [await platform.notifications(), (await coach.get("/notifications")).body];
  return lists.map((list) => asArray<InboxNotification>(list).map(({ id }) => id));
};

async function removeNews(): Promise<void> {
  const [own = [], coachs = []] = (await inboxes()).map((ids) =>
    ids.flatMap((id) => (id && !known?.includes(id) ? id : [])),
  );
  await platform.deleteNotifications({ ids: own });
  await coach.del("/notifications", { ids: coachs });
}

/** A rule, what happens in the app if the server breaks it, and a probe that then fails. */
const rule = (name: string, breach: string, probe: () => Promise<void>) =>
  test(name, async () => {
    exchanges.length = 0;
    await probe().catch((error: Error) => {
      error.stack = `In the app: ${breach}.\n\n${exchanges.slice(-6).join("\n")}\n\n${error.stack}`;
      throw error;
    });
  });

/** The id of a new record, which is deleted after the probe. */
async function added(sending: Promise<unknown>, remove: (id: string) => Promise<unknown>): Promise<string> {
  const id = idIn(await sending) ?? "";
  cleanUps.push(() => remove(id));
  return id;
}
/** What the coach adds; deleted after the probe. */
const addAsCoach = (path: string, fields: object, list = path) =>
  added(
    coach.post(path, fields).then((reply) => reply.body),
    (id) => coach.del(`${list}/${id}`),
  );
const removeCheckIn = (id: string) => body.deleteMeasurement({ id });
const addCheckIn = (fields?: object) =>
  added(body.addMeasurement({ date: DAY, weight: 70.5, ...fields }), removeCheckIn);
const addWorkout = (workoutDate: string, fields?: object) =>
  added(workoutLogs.create({ workoutDate, isCompleted: true, exercises: [], ...fields }), workoutLogs.remove);
const addProgram = () => added(programs.create({ title: "Draft" }), programs.remove);
const anExercise = async () => asArray(await library.exercises({ limit: 1 }))[0]?.id ?? "";

/** Somebody who has just signed up; their account is deleted in the end. */
async function newcomer(zone?: string, email = `check-${randomId()}@example.com`) {
  const visitor = createVisitor({ origin }, zone);
  const account = { name: "Check", email, password: randomId() };
  await patiently(() => visitor.post("/auth/sign-up/email", account));
  newcomers.push(visitor);
  const read = async (path: string) => unwrap((await visitor.get(path)).body);
  const move = async (body: object) => unwrap((await visitor.patch("/users/me/storage-mode", body)).body);
  const { id } = await read("/users/me");
  if (!id) throw new Error("Signing up doesn't sign people in");
  return { ...visitor, id, read, move };
}

const checkIns = async () => asArray(await body.measurements({ clientId: me, take: 5000 }));
const checkIn = async (id: string) => (await checkIns()).find((one) => one.id === id);
const workouts = async () => asArray(await workoutLogs.list({ clientId: me, limit: 5000 }));
const day = async () => unwrap(await dailyLogs.get({ date: DAY, userId: me }));
const notes = async () => (await day())?.lifestyleMetrics?.notes;

describe("Sessions and rights", () => {
  rule("cookies keep the prefix `better-auth`", "nobody stays signed in", async () => {
    expect(unwrap(await users.me())).toMatchObject({ id: me });
  });

  rule("401 without a session", "nobody is asked to sign in again", async () => {
    expect(await createVisitor({ origin }).get("/users/me")).toMatchObject({ status: 401 });
  });

  rule("403 for a missing right", "others read it, the queue stops, or the phone's copy goes", async () => {
    const refused = { status: 403 };
    await expect(body.measurements({ clientId: coachId })).rejects.toMatchObject(refused);
    await expect(workoutLogs.list({ clientId: coachId })).rejects.toMatchObject(refused);
    await expect(dailyLogs.get({ date: DAY, userId: coachId })).rejects.toMatchObject(refused);
  });

  rule("a private record is its owner's alone", "others read and change it", async () => {
    const id = await addAsCoach("/programs", { title: "Draft", visibility: "private" });
    await expect(programs.get(id)).rejects.toThrow();
    await expect(programs.update(id, { title: "Changed" })).rejects.toThrow();
    await expect(programs.remove(id)).rejects.toThrow();
    expect(unwrap((await coach.get(`/programs/${id}`)).body)).toMatchObject({ title: "Draft" });
  });

  rule("the coach gets only what the client shares", "the coach sees everything", async () => {
    const before = normalizeDayMetricPreferences(unwrap(await integrations.dayMetricPreferences()));
    cleanUps.push(() => integrations.saveDayMetricPreferences(before));
    const seenIfShared = async (...sharedWithCoach: string[]) => {
      await integrations.saveDayMetricPreferences({ ...before, sharedWithCoach });
      return unwrap((await coach.get(`/coach/clients/${me}/day-metrics?date=${DAY}`)).body);
    };
    await dailyLogs.upsert({ date: DAY, mindfulMinutes: 12 });
    expect(await seenIfShared("mindfulMinutes")).toMatchObject({ values: { mindfulMinutes: 12 } });
    expect(await seenIfShared()).not.toMatchObject({ values: { mindfulMinutes: 12 } });
    await addCheckIn();
    const { body: reply } = await coach.get(`/coach/clients/${me}/today?date=${DAY}`);
    expect(unwrap<ClientToday>(reply)?.weightKg ?? null).toBeNull();
  });
});

const ANSWERS = {
  ...DEFAULT_ANSWERS,
  gender: "female",
  goal: "weightLoss",
  dataStorageMode: "local",
} as const;

/** Signs up a client, answers all questions, and returns the account before the last one. */
async function signUp({ hasCoach }: { hasCoach: boolean }) {
  const client = await newcomer(ZONES[0]);
  if (hasCoach) expect((await client.post(`/coaches/${coachId}/request`)).status).toBeLessThan(300);
  const steps = stepsForUser({ hasCoach });
  let before: unknown;
  for (const step of steps) {
    before = await client.read("/users/me");
    await client.patch("/onboarding", { step, answers: answersForStep(step, ANSWERS) });
  }
  return { client, before, lastStep: steps.at(-1) };
}

/** Has the coach accept a client's request. */
async function accept(clientId: string): Promise<void> {
  const requests = asArray<CoachMatch>((await coach.get("/coach/matches")).body);
  const isOpen = ({ client, status }: CoachMatch) => client?.id === clientId && /pending/i.test(status ?? "");
  const request = requests.find(isOpen);
  await coach.patch(`/coach/matches/${request?.id}`, { status: "ACCEPTED" });
}

/** A client of the coach, whom they may have left before. */
async function ownClient() {
  const { client } = await coached();
  await client.post(`/coaches/${coachId}/request`);
  await accept(client.id);
  return client;
}

/** Has the coach book an appointment, which is cancelled after the probe. */
async function book(clientId: string, time: string) {
  const appointment = { coachId, clientId, scheduledAt: `2099-02-04T${time}:00.000Z`, duration: 30 };
  const { body: reply } = await coach.post("/sessions", appointment);
  cleanUps.push(() => coach.put(`/sessions/${idIn(reply)}`, { status: "cancelled" }));
  return reply;
}

const signUps: Partial<Record<"alone" | "coached", ReturnType<typeof signUp>>> = {};
const alone = () => (signUps.alone ??= signUp({ hasCoach: false }));
const coached = () => (signUps.coached ??= signUp({ hasCoach: true }));

describe("New accounts", () => {
  rule("the last answer completes the onboarding", "the questions begin anew, for ever", async () => {
    for (const signedUp of [alone, coached]) {
      const { client, before, lastStep } = await signedUp();
      expect(before).toMatchObject({ onboardingCompleted: false, onboardingStep: lastStep });
      expect(await client.read("/users/me")).toMatchObject({ onboardingCompleted: true });
    }
  });

  rule("the answers count", "what should stay on the phone is sent, or all get 2,200 kcal", async () => {
    const { client } = await alone();
    const kept = { dataStorageMode: "local", storageChoiceAvailable: true };
    expect(await client.read("/users/me")).toMatchObject(kept);
    const profile = await client.read("/nutrition-profile");
    const { kcal } = previewTargets(createFormFromProfile({ ...profile, ...ANSWERS }));
    expect(Number(profile.targetCalories)).toBe(kcal);
  });
});

describe("Coaching", () => {
  rule("it needs data on the server", "the client's days are empty to the coach", async () => {
    const { client } = await alone();
    const { body: reply } = await client.post(`/coaches/${coachId}/request`);
    expect(reply).toMatchObject({ code: "LOCAL_STORAGE_CONSENT_REQUIRED" });
  });

  rule("a pause doesn't end it", "the coach sees nothing, and another one can take over", async () => {
    const { client } = await coached();
    await accept(client.id);
    await coach.put(`/coach/clients/${client.id}/assignment`, { status: "paused" });
    expect(await client.read("/users/me")).toMatchObject({ hasCoach: true });
  });

  rule("its end is complete", "the former coach keeps plans, writes, or begins again", async () => {
    const { client } = await coached();
    const clientId = client.id;
    await accept(clientId);
    const chat = idIn((await coach.post("/messages", { recipientId: clientId })).body);
    const plan = idIn((await coach.post("/plans/active", { clientId, name: "Check" })).body);
    const at = { scheduledAt: "2099-02-03T09:30:00.000Z", sessionType: "online", duration: 30 };
    await coach.post("/sessions", { coachId, clientId, ...at });
    // The development platform records a coaching only once a list has shown it.
    await coach.get("/coach/clients-overview");
    await client.del("/users/me/coach?plans=keep");
    expect(asArray((await client.get("/sessions")).body)).toMatchObject([{ status: "cancelled" }]);
    expect((await client.put(`/plans/active/${plan}`, { name: "Mine" })).status).toBeLessThan(300);
    // As the app does before it shows a chat.
    await coach.post("/messages", { recipientId: clientId });
    for (const { post } of [coach, client])
      expect((await post(`/messages/${chat}`, { content: "Why?" })).status).toBeGreaterThan(399);
    const listed = asArray<CoachClient>((await coach.get("/coach/clients-overview")).body);
    expect(listed.find(({ id }) => id === clientId)).toMatchObject({ assignmentStatus: "inactive" });
    for (const status of ["pending", "active"])
      await coach.put(`/coach/clients/${clientId}/assignment`, { status });
    expect(await client.read("/users/me")).toMatchObject({ hasCoach: false });
  });

  rule("clients can write to their coach", "not the first message, or none after a break", async () => {
    const { get, post, del } = await ownClient();
    const open = async () => idIn((await post("/messages", { recipientId: coachId })).body);
    const id = await open();
    const chats = coachConversations(asArray((await get("/messages")).body));
    expect(chats).toContainEqual(expect.objectContaining({ id }));
    await del("/users/me/coach?plans=keep");
    await ownClient();
    expect((await post(`/messages/${await open()}`, { content: "I'm back" })).status).toBeLessThan(300);
  });

  rule("coaches read a day as the client does", "they read less, or of a private cycle", async () => {
    const { id, post } = await ownClient();
    const activityLog = { id: "walk", durationMin: 20 };
    await post("/daily-logs", { date: DAY, activityLog, cycle: { period: true } });
    await post("/measurements", { date: DAY, bodyFat: 22 });
    const workoutDate = utcNoonOf(DAY);
    await post("/workout-logs", { workoutDate, isCompleted: true, duration: 45, exercises: [] });
    const { body: reply } = await coach.get(`/coach/clients/${id}/day-metrics?date=${DAY}`);
    const { activity, bodyFat, cycle, cycleStatus } = unwrap(reply).values;
    expect([activity, Number(bodyFat)]).toEqual([65, 22]);
    expect(cycle ?? cycleStatus ?? null).toBeNull();
  });

  rule("the foods of a meal count as one", "the coach reads of twenty meals a day", async () => {
    const { id, post } = await ownClient();
    for (const mealName of ["Soup", "Bread"]) {
      const payload = { date: utcNoonOf(DAY), mealName, mealTiming: "lunch" };
      await post("/nutrition-logs", { type: "MEAL_COMPLETED", payload });
    }
    const { body: reply } = await coach.get(`/coach/clients/${id}/today?date=${DAY}`);
    expect(unwrap<ClientToday>(reply)?.meals?.logged).toBe(1);
  });

  rule("a coach's appointments don't overlap", "two clients come at once", async () => {
    const { id } = await ownClient();
    expect(idIn(await book(id, "09:30"))).toBeTruthy();
    expect(await book(id, "09:45")).toMatchObject({ code: "SLOT_TAKEN" });
  });

  rule("a time in a text is the reader's", "clients come at the wrong hour", async () => {
    const { id, get } = await ownClient();
    await book(id, "09:30");
    const inbox = asArray<InboxNotification>((await get("/notifications")).body);
    const texts = inbox.map(({ title, body: text }) => `${title} ${text}`).join();
    // For the client it's half past eleven in the evening.
    expect(texts).not.toMatch(/(?<!11|23)[:.]30/);
  });

  rule("clients sign in with what their coach enters", "who has a new address is locked out", async () => {
    const [email, password] = [`Check-${randomId()}@Example.com`, `Aa1!${randomId()}`];
    const account = { name: "Check", email: `new-${email}`, password: randomId() };
    const id = idIn((await coach.post("/clients", account)).body);
    const client = createVisitor({ origin });
    newcomers.push(client);
    const signIn = (...who: [string, string]) => patiently(() => client.signIn(...who));
    expect(await signIn(account.email, account.password)).toMatchObject({ status: 200 });
    await coach.put(`/clients/${id}`, { email, password });
    expect(await signIn(email, password)).toMatchObject({ status: 200 });
  });

  rule("clients get copies of programs and workouts", "the next client takes theirs away", async () => {
    const read = async (id: string) => unwrap((await coach.get(`/programs/${id}`)).body);
    const id = await addAsCoach("/programs", { title: "Draft", visibility: "private" });
    const day = await addAsCoach(`/programs/${id}/routines`, { name: "Draft" }, "/routines");
    await addAsCoach("/routines/assign", { sourceRoutineId: day, targetClientId: me }, "/routines");
    const given = await coach.post(`/programs/${id}/assign`, { clientId: me, title: "Yours" });
    const { programId } = unwrap(given.body);
    const copies: { id: string }[] = (await read(programId)).routines;
    for (const path of [`/programs/${programId}`, ...copies.map((copy) => `/routines/${copy.id}`)])
      cleanUps.push(() => coach.del(path));
    const { title, routines: days } = await read(id);
    expect([title, days[0]?.id, days[0]?.assignedToId ?? null]).toEqual(["Draft", day, null]);
    // The coach's own programs.
    const own = asArray((await coach.get("/programs?mine=true&unassigned=true&limit=1000")).body);
    expect(own).toContainEqual(expect.objectContaining({ id }));
    expect(own).not.toContainEqual(expect.objectContaining({ id: programId }));
  });

  rule("coaches can't delete what clients have made", "their programs are gone", async () => {
    const id = await addProgram();
    await added(programs.addRoutine(id, { name: "Draft" }), routines.remove);
    expect((await coach.del(`/programs/${id}`)).body).toMatchObject({ code: "PLAN_OWNED_BY_CLIENT" });
  });

  rule("new plans end no others, copied days replace", "clients have no plan, or two meals", async () => {
    const meals = ["monday", "friday"].map((dayType) => ({ name: "Soup", dayType }));
    const addPlan = () => addAsCoach("/plans/active", { clientId: me, name: "Check", meals });
    const ids = [await addPlan(), await addPlan()];
    await coach.post("/plans/day-copy", { planId: ids[1], sourceDayType: "monday", targetDayType: "friday" });
    const active = asArray(await plans.active()).filter(({ id = "" }) => ids.includes(id));
    expect(active).toMatchObject(ids.reverse().map((id) => ({ id, meals: [{}, {}] })));
  });

  rule("deleted supplements keep their names in plans", "clients read an id instead", async () => {
    const supplementId = await addAsCoach("/supplements", { name: "Omega 3" });
    const entry = { clientId: me, supplementId };
    await coach.post("/plan-supplements", entry);
    cleanUps.push(() => coach.del("/plan-supplements", entry));
    await coach.del(`/supplements/${supplementId}`);
    const planned = asArray(await plans.supplements()).find((one) => one.supplementId === supplementId);
    expect(planned).toMatchObject({ supplement: { name: "Omega 3" } });
  });

  const BILL = { title: "March", amount: 80, currency: "eur", status: "open" };
  const received = async (id: string) => asArray(await billing.myBills()).find((one) => one.id === id);

  rule("bills are sent when due", "clients pay drafts, or read that they are late", async () => {
    const bill = { ...BILL, status: "draft", clientId: me };
    const id = await addAsCoach("/bills", bill);
    expect(await received(id)).toBeUndefined();
    await coach.patch(`/bills/${id}`, { ...bill, status: "open", dueDate: DAY });
    expect(await received(id)).toMatchObject({ status: "overdue" });
    await coach.patch(`/bills/${id}`, { ...bill, status: "overdue", dueDate: "2099-02-03" });
    expect(await received(id)).toMatchObject({ status: "open" });
  });

  rule("an edited bill is sent anew", "it's never paid, or somebody else reads it", async () => {
    const id = await addAsCoach("/bills", { ...BILL, clientId: me });
    await billing.reportBillPaid(id);
    expect(isBillOpen(await received(id))).toBe(false);
    await coach.patch(`/bills/${id}`, { amount: 90 });
    expect(isBillOpen(await received(id))).toBe(true);
    await coach.patch(`/bills/${id}`, { clientEmail: `check-${randomId()}@example.com` });
    expect(await received(id)).toBeUndefined();
    await coach.patch(`/bills/${id}`, { clientEmail: clientAddress });
    expect(await received(id)).toMatchObject({ id });
  });

  rule("bills are imported from CSV, all or none", "some are sent twice, or an empty one", async () => {
    const title = `Check ${randomId()}`;
    const amountsAfter = async (...rows: string[]) => {
      const csv = ["title,amount,clientEmail", ...rows].join("\n");
      await coach.post("/bills", { action: "import", csv });
      const bills = asArray(await billing.myBills()).filter((one) => one.title === title);
      for (const { id } of bills) cleanUps.push(() => coach.del(`/bills/${id}`));
      return bills.map(({ amount }) => Number(amount));
    };
    const row = `${title},80,${clientAddress}`;
    expect(await amountsAfter(row, `${title},eighty,${clientAddress}`)).toEqual([]);
    expect(await amountsAfter(row)).toEqual([80]);
  });

  rule("bills reach clients alone, and outlive them", "strangers read them, or earnings shrink", async () => {
    const email = `check-${randomId()}@example.com`;
    const addBill = () => addAsCoach("/bills", { ...BILL, clientEmail: email });
    const id = await addBill();
    const client = await newcomer(undefined, email);
    await addBill();
    expect(asArray(await client.read("/bills/mine"))).toEqual([]);
    await client.post(`/coaches/${coachId}/request`);
    await accept(client.id);
    expect(asArray(await client.read("/bills/mine"))).toHaveLength(2);
    await client.del("/users/me");
    const { bills } = readBillList((await coach.get("/bills")).body);
    expect(bills).toContainEqual(expect.objectContaining({ id }));
  });
});

describe("Responses", () => {
  rule("404 for what is gone", "what was deleted elsewhere stays on the phone", async () => {
    const id = await addProgram();
    await programs.remove(id);
    expect(await recordOrNull(programs.get(id))).toBeNull();
    const checkInId = await addCheckIn();
    await removeCheckIn(checkInId);
    await removeCheckIn(checkInId);
  });

  rule("404 without a `code` for a missing route", "the app doesn't use an older one", async () => {
    await expect(api.get("/no-such-route")).rejects.toMatchObject({ status: 404, code: null });
  });

  rule("4xx with an `error` for a refusal", "a refused photo is sent again and again", async () => {
    const measurementId = await addCheckIn();
    await removeCheckIn(measurementId);
    const { status, body: reply } = await coach.post("/photos", { measurementId, ...PHOTO });
    expect(reply).toMatchObject({ error: expect.any(String) });
    expect(isRefusal({ status })).toBe(true);
  });
});

describe("Retries", () => {
  const meal = { date: utcNoonOf(DAY), mealName: "Soup", mealTiming: "lunch", calories: 320 };
  const workout = { workoutDate: `${DAY}T09:30:00.123Z`, isCompleted: true, exercises: [] };
  const NEW_RECORDS = {
    "nutrition.log": { sent: { type: "MEAL_COMPLETED", payload: meal }, remove: nutrition.deleteLog },
    "workoutLogs.create": { sent: workout, remove: workoutLogs.remove },
    "body.addMeasurement": { sent: { date: DAY, weight: 70.5, notes: "Fasted" }, remove: removeCheckIn },
  };
  for (const [kind, { sent, remove }] of Object.entries(NEW_RECORDS))
    rule(`equal records are both listed, as sent: ${kind}`, "one is lost, or a third added", async () => {
      const row = OUTBOX[kind as SendableType] as unknown as Required<OutboxRow<object>>;
      const sendOne = () => added(row.send(sent, { owner: me }), remove);
      const ids = [await sendOne(), await sendOne()];
      expect(new Set(ids).size).toBe(2);
      const listed = await row.dedupe.read(sent, { owner: me }, now());
      const created = listed.filter(({ id = "" }) => ids.includes(id));
      expect(created).toHaveLength(2);
      expect(created.filter((record) => !row.dedupe.same(record as never, sent))).toEqual([]);
    });

  rule("a repeated `idempotencyKey` changes nothing", "browsers log a drink twice", async () => {
    // Several times: two requests arrive together only if both find an open connection.
    for (let time = 0; time < 5; time += 1) {
      const drinkLog = { id: "water", liters: 0.25, loggedAt: isoNow() };
      const update = { date: DAY, drinkLog, idempotencyKey: randomId() };
      await Promise.all([dailyLogs.upsert(update), dailyLogs.upsert(update)]);
      await dailyLogs.upsert(update);
      const { drinks } = readDailyLogNotesObject(await notes());
      expect(drinks?.filter(({ loggedAt }) => loggedAt === drinkLog.loggedAt)).toHaveLength(1);
    }
  });

  rule("`createdAt` is the time of arrival", "a retry adds the record again", async () => {
    const { createdAt = "" } = (await checkIn(await addCheckIn())) ?? {};
    expect(createdAt).toMatch(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/);
    expect(Math.abs(Date.parse(createdAt) - now())).toBeLessThan(60_000);
  });

  rule("lists are complete, the newest first", "retries add old records, and photos vanish", async () => {
    const days = Array.from({ length: 101 }, (_, index) => shiftedDay(DAY, -index));
    const dayById = new Map<string | undefined, string>();
    await runConcurrently(
      days.map((date) => ({ date })),
      async ({ date }) => {
        dayById.set(await addCheckIn({ date }), date);
        dayById.set(await addWorkout(utcNoonOf(date)), date);
      },
    );
    const { measurements, workoutLogs } = unwrap(await clients.progress(me)) ?? {};
    for (const list of [await checkIns(), await workouts(), measurements, workoutLogs])
      expect(asArray<{ id?: string }>(list).flatMap(({ id }) => dayById.get(id) ?? [])).toEqual(days);
    const onPage = async (page: number) => asArray(await library.exercises({ limit: 1, page }))[0]?.id;
    expect(await onPage(2)).not.toBe(await onPage(1));
  });

  rule("chats begin with the oldest message", "they are upside down", async () => {
    const chat = idIn(await messages.ensureConversation({ recipientId: coachId })) ?? "";
    await messages.send(chat, { content: "One" });
    await messages.send(chat, { content: "Two" });
    expect(asArray(await messages.thread(chat)).slice(-2)).toMatchObject([
      { content: "One" },
      { content: "Two" },
    ]);
  });
});

describe("Changes", () => {
  rule("a missing field stays, and null clears it", "values get lost, or come back", async () => {
    const id = await addCheckIn({ waist: 80 });
    await body.updateMeasurement({ id, weight: null });
    const { weight, waist } = (await checkIn(id)) ?? {};
    expect([weight ?? null, Number(waist)]).toEqual([null, 80]);
  });

  rule("of `notificationTopics`, only those sent change", "one switch turns off the others", async () => {
    const { notificationTopics: before } = unwrap(await users.me()) ?? {};
    cleanUps.push(() => users.updateMe({ notificationTopics: before }));
    await users.updateMe({ notificationTopics: { meal_reminders: false } });
    await users.updateMe({ notificationTopics: { water_nudges: false } });
    const { notificationTopics } = unwrap(await users.me()) ?? {};
    expect(notificationTopics).toEqual({ ...before, meal_reminders: false, water_nudges: false });
  });

  rule("a day's `notes` are merged", "drinks, activities and feelings get lost", async () => {
    const loggedAt = isoNow();
    const updates: DailyLogUpsert[] = [
      { notes: "A long day", feelTags: ["strong", "hungry"], mindfulMinutes: 10 },
      { drinkLog: { id: "water", liters: 0.25, loggedAt }, notes: "" },
      { activityLog: { id: "walk", durationMin: 20, loggedAt }, feelTags: ["strong"] },
      { drinks: [{ id: "tea", liters: 0.25, loggedAt }], mindfulMinutes: null },
      { moodScore: 4 },
    ];
    const merged = updates.reduce<string | null | undefined>(mergeDailyLogNotes, await notes());
    for (const update of updates) await dailyLogs.upsert({ date: DAY, ...update });
    expect(readDailyLogNotesObject(await notes())).toMatchObject(readDailyLogNotesObject(merged));
  });

  rule("simultaneous changes of a day all count", "only one of them does", async () => {
    const times = Array.from({ length: 8 }, (_, index) => new Date(now() + index).toISOString());
    await Promise.all(
      times.map((loggedAt) => dailyLogs.upsert({ date: DAY, activityLog: { id: "walk", loggedAt } })),
    );
    const { activities } = readDailyLogNotesObject(await notes());
    expect(activities?.map(({ loggedAt }) => loggedAt)).toEqual(expect.arrayContaining(times));
  });

  rule("`updatedAt` changes with edits, and only then", "an old version replaces a newer one", async () => {
    const [weighed, trained, program] = [
      await addCheckIn(),
      await addWorkout(utcNoonOf(DAY)),
      await addProgram(),
    ];
    await dailyLogs.upsert({ date: DAY, moodScore: 3 });
    const edits: [read: () => Promise<object | null | undefined>, edit: () => Promise<unknown>][] = [
      [() => checkIn(weighed), () => body.updateMeasurement({ id: weighed, weight: 71 })],
      [
        async () => (await workouts()).find(({ id }) => id === trained),
        () => workoutLogs.update(trained, { rating: 8 }),
      ],
      [day, () => dailyLogs.upsert({ date: DAY, moodScore: 4 })],
      [async () => unwrap(await programs.get(program)), () => programs.update(program, { title: "Plan" })],
    ];
    for (const [read, edit] of edits) {
      const versionNow = async () => changedAt((await read()) ?? {});
      const before = await versionNow();
      expect(await versionNow()).toBe(before);
      await edit();
      expect(await versionNow()).toBeGreaterThan(before);
    }
  });

  rule("a routine's `updatedAt` changes with its sets", "a phone that was offline undoes them", async () => {
    const id = await added(routines.create({ name: "Draft" }), routines.remove);
    const read = async () => unwrap(await routines.get(id)) ?? {};
    const edits = [
      async () => routines.addExercises(id, { exerciseIds: [await anExercise()] }),
      (row = "") => routineExercises.addSet(row, { reps: 8 }),
      (row = "", set = "") => routineExercises.updateSet(row, set, { reps: 9 }),
    ];
    for (const edit of edits) {
      const before = await read();
      const [row] = before.exercises ?? [];
      await edit(row?.id, row?.setRows?.[0]?.id);
      expect(changedAt(await read())).toBeGreaterThan(changedAt(before));
    }
  });

  rule("a workout outlives its routine", "it can't be saved, and is lost", async () => {
    const routineId = idIn(await routines.create({ name: "Draft" })) ?? "";
    await routines.remove(routineId);
    const id = await addWorkout(utcNoonOf(DAY), { routineId });
    expect(await workouts()).toContainEqual(expect.objectContaining({ id }));
  });

  rule("a deleted program's days stay", "people lose routines that were to stay", async () => {
    const program = await addProgram();
    const id = await added(programs.addRoutine(program, { name: "Draft" }), routines.remove);
    await programs.remove(program);
    const day = unwrap(await recordOrNull(routines.get(id)));
    expect([day?.id, day?.programId ?? null]).toEqual([id, null]);
  });

  rule("a shared program waits for review", "nobody can approve it, or everybody sees it", async () => {
    const id = await addProgram();
    await programs.update(id, { visibility: "public" });
    expect(unwrap(await programs.get(id))).toMatchObject({ status: "pending_review" });
    const { client: stranger } = await alone();
    expect((await stranger.get(`/programs/${id}`)).status).toBeGreaterThan(399);
  });

  rule("clients find their own recipes", "My Recipes stays empty, or lists all", async () => {
    const id = await added(library.createRecipe({ title: "Soup", isPrivate: true }), library.deleteRecipe);
    const { recipes } = unwrap(await library.recipes({ scope: "coach", q: "Soup" })) ?? {};
    expect(recipes).toContainEqual(expect.objectContaining({ id }));
    const { client } = await alone();
    expect(await client.read("/recipes?scope=coach")).toMatchObject({ recipes: [] });
  });

  rule("foods that aren't shared are `private`", "others on the same phone find them", async () => {
    const { client } = await alone();
    const food = { name: "Stew", calories: 100, protein: 8, carbs: 9, fat: 3, visibility: "private" };
    expect(unwrap((await client.post("/foods", food)).body)).toMatchObject({ status: "private" });
  });

  rule("supplements are planned once, and taken on their day", "they show twice, or not taken", async () => {
    const supplementId = await addAsCoach("/supplements", { name: "Check" });
    const { id: clientId, post, read } = await newcomer(ZONES[0]);
    await post(`/coaches/${coachId}/request`);
    await accept(clientId);
    for (const dosage of ["1 g", "2 g"])
      await coach.post("/plan-supplements", { clientId, supplementId, dosage });
    expect(asArray(await read("/plan-supplements"))).toMatchObject([{ dosage: "2 g" }]);
    await post("/supplement-logs", { supplementId, takenAt: utcNoonOf(DAY) });
    expect(asArray(await read(`/supplement-logs?date=${DAY}`))).toMatchObject([{ supplementId }]);
  });

  rule("workouts tire their muscles", "trained muscles count as rested", async () => {
    const exercises = [{ exerciseId: await anExercise(), setData: [{ reps: 8 }] }];
    await addWorkout(utcNoonOf(DAY), { exercises });
    await addWorkout(isoNow(), { exercises, isCompleted: false });
    const leftOut = exercises.map((one) => ({ ...one, setData: [{ reps: 8, completed: false }] }));
    await addWorkout(isoNow(), { exercises: leftOut });
    const done = (await workouts()).filter(({ isCompleted }) => isCompleted);
    const trained = done.map((log) => ({ ...log, exercises: musclesWorkedIn(log.exercises) }));
    expect(unwrap(await platform.musculatureStatus(me))).toMatchObject(buildMusculatureStatus(trained));
  });

  rule("days keep their first ten characters", "far from Greenwich, meals change their day", async () => {
    for (const zone of ZONES) {
      jest.spyOn(timeZone, "timeZoneName").mockReturnValue(zone);
      const payload = { date: utcNoonOf(DAY), mealName: "Soup", calories: 320 };
      const meal = await added(nutrition.log({ type: "MEAL_COMPLETED", payload }), nutrition.deleteLog);
      const { logDate, date = logDate, mealLogs } = (await day()) ?? {};
      expect([parseDayKey(date), mealLogs?.some(({ id }) => id === meal)]).toEqual([DAY, true]);
      expect(parseDayKey((await checkIn(await addCheckIn()))?.date)).toBe(DAY);
    }
  });

  rule("moments have their day by `X-Timezone`", "the coach sees a late workout a day later", async () => {
    await addWorkout(`${DAY}T23:30:00.000Z`);
    const isOnDay = ZONES.map(async (zone) => {
      const abroad = createVisitor({ origin }, zone);
      for (const [name, value] of coach.cookies) abroad.cookies.set(name, value);
      const { body: reply } = await abroad.get(`/coach/clients/${me}/today?date=${DAY}`);
      return unwrap<ClientToday>(reply)?.workout?.hasLog;
    });
    expect(await Promise.all(isOnDay)).toEqual([false, true]);
  });

  rule("requests may be large", "backups with photos fail", async () => {
    const read = async () =>
      unwrap(await backup.get(parseReplyPieces<Reply<{ ciphertext?: string }>>).catch(ignoreNotFound));
    const before = await read();
    cleanUps.push(() => (before?.ciphertext ? backup.save(before) : backup.remove()));
    const ciphertext = "korvane+".repeat(1_500_000);
    const [iv, salt] = [12, 16].map((length) => Buffer.alloc(length).toString("base64"));
    await backup.save({ ciphertext, iv, salt, sizeBytes: ciphertext.length });
    expect((await read())?.ciphertext?.length).toBe(ciphertext.length);
  });
});

describe("Moves of all data", () => {
  rule("photos are listed once", "on the phone, each shows twice", async () => {
    const { post, move } = await newcomer();
    const measurementId = idIn((await post("/measurements", { date: DAY, weight: 70.5 })).body);
    await post("/photos", { measurementId, ...PHOTO });
    const { collections, photos } = (await move({ mode: "local" })).payload;
    expect(photos).toMatchObject([{ measurementId }]);
    expect(asArray(collections.measurement[0].photos)).toEqual([]);
  });

  rule("a move replaces old records, but no new ones", "deleted ones return, or all get lost", async () => {
    const { post, read, move } = await newcomer();
    await post("/measurements", { date: DAY, weight: 70.5 });
    await move({ mode: "local" });
    const program = idIn((await post("/programs", { title: "Draft" })).body);
    const times = { createdAt: utcNoonOf(DAY), updatedAt: utcNoonOf(DAY) };
    const measurement = [{ id: randomId(), date: DAY, weight: 71, ...times }];
    for (const id of ["soup", "salad"]) {
      const dailyLog = [{ logDate: DAY, mealLogs: [{ id: `local-${id}`, notes: id, foods: [] }] }];
      const collections = { dailyLog, workoutLog: [], measurement, program: [], routine: [], health: [] };
      await move({ mode: "server", payload: { version: 1, exportedAt: isoNow(), collections, photos: [] } });
    }
    // Without a payload only the mode changes.
    for (const mode of ["local", "server"]) await move({ mode });
    expect(await read(`/programs/${program}`)).toMatchObject({ id: program });
    expect((await read(`/daily-logs?date=${DAY}`)).mealLogs).toHaveLength(2);
    expect(await read("/measurements")).toMatchObject([times]);
  });

  rule("a coach's client has to move them to the server", "the coach sees old data", async () => {
    const { id, post, read, move } = await newcomer();
    await post(`/coaches/${coachId}/request`);
    const { dataStorageMode } = await move({ mode: "local" });
    await accept(id);
    const { hasCoach, mustMoveToServer } = await read("/users/me");
    expect([hasCoach, Boolean(mustMoveToServer)]).toEqual([true, dataStorageMode === "local"]);
  });
});

describe("News", () => {
  rule("people are notified of changes by others", "an open page shows old data", async () => {
    const goal = `/coach/clients/${me}/steps-goal`;
    const { targetSteps } = unwrap((await coach.get(goal)).body);
    const known = asArray(await platform.notifications()).map(({ id }) => id);
    const news = async () => asArray(await platform.notifications()).filter(({ id }) => !known.includes(id));
    cleanUps.push(async () => {
      await coach.put(goal, { targetSteps });
      await platform.deleteNotifications({ ids: (await news()).flatMap(({ id }) => id ?? []) });
    });
    await coach.put(goal, { targetSteps: 9000 });
    expect(await news()).toMatchObject([{ type: "client_steps_goal_updated", body: expect.any(String) }]);
  });

  rule("what was read in a chat isn't news", "the bell counts it until the inbox is opened", async () => {
    const chat = idIn(await messages.ensureConversation({ recipientId: coachId })) ?? "";
    const unread = async () =>
      asArray<InboxNotification>((await coach.get("/notifications")).body)
        .filter(({ isRead, readAt }) => !isRead && !readAt)
        .map(({ id }) => id);
    const before = await unread();
    await messages.send(chat, { content: "Three" });
    await coach.put(`/messages/${chat}`);
    expect(before).toEqual(expect.arrayContaining(await unread()));
  });

  rule("the inbox has 50 at most, and older ones can be read", "the badge never goes away", async () => {
    const { id, get, patch, del } = await ownClient();
    const inbox = async () => asArray<InboxNotification>((await get("/notifications")).body);
    const chat = idIn((await coach.post("/messages", { recipientId: id })).body);
    const texts = Array.from({ length: 51 }, (_, at) => ({ content: `${at}` }));
    await runConcurrently(texts, async (text) => void (await coach.post(`/messages/${chat}`, text)));
    await patch("/notifications", {});
    const newest = await inbox();
    expect(newest.length).toBeLessThan(51);
    await del("/notifications", { ids: newest.map((one) => one.id) });
    expect((await inbox()).filter(({ isRead, readAt }) => !isRead && !readAt)).toEqual([]);
  });

  rule("a cleared chat leaves nothing behind", "the other side still reads it", async () => {
    const { post, del } = await ownClient();
    const chat = idIn((await post("/messages", { recipientId: coachId })).body);
    await post(`/messages/${chat}`, { content: "Forget this" });
    await del(`/messages/${chat}`);
    for (const path of [`/messages/${chat}`, "/messages", "/notifications"])
      expect(JSON.stringify((await coach.get(path)).body)).not.toContain("Forget this");
  });
});

describe("Pictures and pages", () => {
  const addPhoto = async () => {
    // Decoders ignore what follows the end of a JPEG.
    const picture = Buffer.concat([Buffer.from(JPEG, "base64"), randomBytes(2_000_000)]);
    const imageBase64 = `data:image/jpeg;base64,${picture.toString("base64")}`;
    const photo = { measurementId: await addCheckIn(), angle: "front", imageBase64 };
    const { id = "", url } = unwrap(await body.uploadPhoto(photo)) ?? {};
    return { id, address: fetchable(url) ?? "", imageBase64 };
  };

  rule("a photo comes back byte for byte", "a retry uploads it again", async () => {
    const { address, imageBase64 } = await addPhoto();
    expect(isSamePicture((await downloadAsDataUrl(address)) ?? "", imageBase64)).toBe(true);
  });

  rule("`HEAD` tells whether a photo is gone", "a deleted one keeps the data from moving", async () => {
    const { id, address } = await addPhoto();
    expect(await isPictureRefused(address)).toBe(false);
    await body.deletePhoto({ id });
    expect(await isPictureGone(address)).toBe(true);
  });

  rule("a photo keeps its address", "after a move it's lost, and no data move back", async () => {
    const { id, address } = await addPhoto();
    // Signed addresses change with each second.
    await new Promise((done) => setTimeout(done, 1100));
    const { measurements } = unwrap(await clients.progress(me)) ?? {};
    const photos = asArray(measurements).flatMap((one) => asArray(one.photos));
    expect(fetchable(photos.find((one) => one.id === id)?.url)).toBe(address);
  });

  rule("browsers may read photos of another origin", "after a move they are lost", async () => {
    const { address } = await addPhoto();
    const { headers } = await fetch(address, { headers: { Origin: origin } });
    const isOwn = [API_ORIGIN, origin].some((own) => address.startsWith(own));
    expect(isOwn || headers.has("access-control-allow-origin")).toBe(true);
  });

  rule("a new picture has a new address", "phones keep showing the old one", async () => {
    const { post, read } = await newcomer();
    const addresses = new Set();
    for (const jpeg of [JPEG, OTHER_JPEG]) {
      await post("/users/me/avatar", { imageBase64: `data:image/jpeg;base64,${jpeg}` });
      addresses.add((await read("/users/me")).image);
    }
    expect(addresses.size).toBe(2);
  });

  rule("a deleted account takes its photos along", "people believe that theirs are gone", async () => {
    const { get, post, del } = await newcomer();
    const measurementId = idIn((await post("/measurements", { date: DAY, weight: 70.5 })).body);
    const { url } = unwrap((await post("/photos", { measurementId, ...PHOTO })).body);
    expect(await isPictureRefused(fetchable(url) ?? "")).toBe(false);
    await del("/users/me");
    expect(await isPictureGone(fetchable(url) ?? "")).toBe(true);
    expect((await get("/users/me")).status).toBeGreaterThan(399);
  });
});
