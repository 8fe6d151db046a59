/** @jest-environment node */
import { spawnSync } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, readFileSync, writeFileSync } from "node:fs";
import { type AddressInfo, connect, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { controlOver } from "./control-client";
import { type RunningPlatform, startPlatform } from "./server";
import { createVisitor } from "./visitor";

let platform: RunningPlatform;
beforeAll(async () => {
  platform = await startPlatform({ quiet: true, control: true });
});
afterEach(() => platform.control.reset());
afterAll(() => platform.close());

describe("signing in", () => {
  it.each(["mia@example.com", "mia"])("signs in %s, until a test ends the session", async (who) => {
    const visitor = createVisitor(platform);
    expect((await visitor.get("/users/me")).status).toBe(401);
    await visitor.signIn(who);
    expect((await visitor.get("/users/me")).body).toMatchObject({
      id: "user-mia",
      hasCoach: false,
      role: "client",
    });

    expect(await platform.control.endSessions(who)).toBe(1);
    expect((await visitor.get("/users/me")).status).toBe(401);
  });

  it("leaves the daily renewal of a session to the requests that phones take its cookie from", async () => {
    const phone = createVisitor(platform);
    await phone.signIn("mia");
    const renewed = jest.spyOn(phone.cookies, "set");
    const clock = jest.spyOn(Date, "now").mockReturnValue(Date.now() + 25 * 3_600_000);
    await phone.get("/users/me");
    const tooEarly = renewed.mock.calls.length;
    await phone.get("/auth/get-session");
    clock.mockRestore();
    expect([tooEarly, renewed.mock.calls.length]).toEqual([0, 1]);
  });

  it("refuses a wrong password", async () => {
    expect(await createVisitor(platform).signIn("mia", "something else")).toMatchObject({ status: 401 });
  });

  it("asks for a two-factor code once on a trusted device, and again on others", async () => {
    const phone = createVisitor(platform);
    expect((await phone.signIn("lea")).body).toMatchObject({ twoFactorRedirect: true });
    expect((await phone.get("/users/me")).status).toBe(401);
    expect(
      (await phone.post("/auth/two-factor/verify-totp", { code: "000000", trustDevice: true })).status,
    ).toBe(401);
    const code = await platform.control.twoFactorCode("lea");
    expect((await phone.post("/auth/two-factor/verify-totp", { code, trustDevice: true })).status).toBe(200);
    expect((await phone.get("/users/me")).body.name).toBe("Lea Haddad");

    await phone.post("/auth/sign-out", {});
    expect((await phone.signIn("lea")).body.user.id).toBe("user-lea");
    expect((await createVisitor(platform).signIn("lea")).body.twoFactorRedirect).toBe(true);
  });

  it("creates an account whose onboarding is pending", async () => {
    const visitor = createVisitor(platform);
    const account = { email: "new@example.com", password: "long enough", name: "Nia", phone: "+1 555 0100" };
    expect((await visitor.post("/auth/sign-up/email", account)).status).toBe(200);
    expect((await visitor.get("/users/me")).body).toMatchObject({
      name: "Nia",
      phone: "+1 555 0100",
      onboardingCompleted: false,
    });
    expect((await visitor.post("/auth/check-email", { identifier: "new@example.com" })).body).toEqual({
      exists: true,
    });
  });

  it("sets a new password through the printed link", async () => {
    const visitor = createVisitor(platform);
    await visitor.post("/auth/request-password-reset", {
      email: "mia@example.com",
      redirectTo: "/auth/reset-password",
    });
    const [link] = await platform.control.resetLinks();
    expect(link?.url).toContain(`/auth/reset-password?token=${link?.token}`);
    await visitor.post("/auth/reset-password", { newPassword: "another one", token: link?.token });
    expect((await visitor.signIn("mia")).status).toBe(401);
    expect((await visitor.signIn("mia", "another one")).status).toBe(200);
  });

  it("accepts a provider's ID token to sign in and to link an account, but no forged one", async () => {
    const newcomer = createVisitor(platform);
    const first = await platform.control.mintIdToken({ email: "ada.l@example.com", name: "Ada" });
    await newcomer.post("/auth/sign-in/social", { provider: "google", idToken: { token: first } });
    expect((await newcomer.get("/users/me")).body).toMatchObject({ name: "Ada", onboardingCompleted: false });

    const token = await platform.control.mintIdToken({ email: "mia@example.com", name: "Mia B." });
    const visitor = createVisitor(platform);
    const forged = `${token.slice(0, -4)}AAAA`;
    expect(
      (await visitor.post("/auth/sign-in/social", { provider: "google", idToken: { token: forged } })).status,
    ).toBe(401);
    expect(
      (await visitor.post("/auth/sign-in/social", { provider: "google", idToken: { token } })).status,
    ).toBe(200);
    expect((await visitor.get("/users/me")).body.id).toBe("user-mia");

    const apple = await platform.control.mintIdToken({ provider: "apple", email: "other@example.com" });
    expect(
      (await visitor.post("/auth/link-social", { provider: "apple", idToken: { token: apple } })).status,
    ).toBe(200);
    const linked = await visitor.get("/auth/list-accounts");
    expect(linked.body.map(({ providerId }: { providerId: string }) => providerId).sort()).toEqual([
      "apple",
      "credential",
      "google",
    ]);
  });

  it("lets in who has only used Google with the password that their coach enters", async () => {
    const [ada, sara] = [createVisitor(platform), createVisitor(platform)];
    const token = await platform.control.mintIdToken({ email: "ada.l@example.com", name: "Ada" });
    await ada.post("/auth/sign-in/social", { provider: "google", idToken: { token } });
    const { id } = (await ada.get("/users/me")).body;
    await sara.signIn("sara");
    await ada.post("/coaches/user-sara/request", {});
    await sara.put(`/coach/clients/${id}/assignment`, { status: "active" });
    expect(await sara.put(`/clients/${id}`, { password: "Her second phone" })).toMatchObject({ status: 200 });
    expect((await ada.signIn("ada.l@example.com", "Her second phone")).status).toBe(200);
  });
});

describe("injected faults", () => {
  it("refuse as many requests of a route as `times` says", async () => {
    const visitor = createVisitor(platform);
    await visitor.signIn("mia");
    const { control } = platform;
    await control.fault({
      method: "patch",
      path: "/users/:id",
      times: 2,
      status: 503,
      body: { error: "Busy", code: "BUSY" },
    });
    expect((await visitor.get("/users/me")).status).toBe(200);
    const refused = { status: 503, body: { error: "Busy", code: "BUSY" } };
    expect(await visitor.patch("/users/me", { name: "A" })).toEqual(refused);
    expect(await visitor.patch("/users/me", { name: "B" })).toEqual(refused);
    expect((await visitor.patch("/users/me", { name: "C" })).body.name).toBe("C");
  });

  it.each([
    { drop: "request", name: "Mia Berger" },
    { drop: "response", name: "Changed" },
  ] as const)("drop the connection at the $drop", async ({ drop, name }) => {
    const visitor = createVisitor(platform);
    await visitor.signIn("mia");
    await platform.control.fault({ path: "/users/*", times: 1, drop });
    await expect(visitor.patch("/users/me", { name: "Changed" })).rejects.toThrow();
    expect((await visitor.get("/users/me")).body.name).toBe(name);
  });

  it("apply to pictures, too", async () => {
    await platform.control.fault({ path: "/exercises/images/*", times: 1, status: 404 });
    const picture = () => fetch(`${platform.origin}/exercises/images/plank.png`).then(({ status }) => status);
    expect([await picture(), await picture()]).toEqual([404, 200]);
  });

  it("hold a response back until the fault is cleared", async () => {
    const visitor = createVisitor(platform);
    await visitor.signIn("mia");
    const id = await platform.control.fault({ path: "/users/me", hold: true });
    const answered = jest.fn();
    const reply = visitor.get("/users/me").then(answered);
    while ((await platform.control.requests({ path: "/users/me" })).length === 0)
      await new Promise(setImmediate);
    expect(answered).not.toHaveBeenCalled();
    await platform.control.clearFaults(id);
    await reply;
    expect(answered).toHaveBeenCalledWith(expect.objectContaining({ status: 200 }));
  });
});

it("records requests without secrets, also for a test in another process", async () => {
  const visitor = createVisitor(platform);
  await visitor.signIn("mia@example.com");
  await visitor.patch("/users/me?a=1", { bio: "Runs" });
  const requests = await controlOver(platform.origin).requests();
  expect(requests).toMatchObject([
    {
      path: "/auth/sign-in/email",
      body: { email: "mia@example.com", password: "(hidden)" },
      userId: null,
      status: 200,
    },
    {
      method: "PATCH",
      path: "/users/me",
      query: "a=1",
      body: { bio: "Runs" },
      userId: "user-mia",
      headers: { cookie: "(hidden)" },
    },
  ]);
});

it("refuses control calls from other origins, and all of them unless `control` is set", async () => {
  const call = (origin: string, headers = {}) =>
    fetch(`${origin}/__control/reset`, { method: "POST", headers }).then(({ status }) => status);
  const plain = await startPlatform({ quiet: true, demo: false });
  expect(await call(plain.origin)).toBe(404);
  await plain.close();
  expect(await call(platform.origin, { Origin: "http://elsewhere.example" })).toBe(403);
  expect(await call(platform.origin)).toBe(200);
});

it("restores accounts, sessions and records from its file", async () => {
  const file = join(mkdtempSync(join(tmpdir(), "korvane-")), "data.json");
  const first = await startPlatform({ quiet: true, file });
  const visitor = createVisitor(first);
  await visitor.signIn("mia");
  await visitor.patch("/users/me", { bio: "Still here" });
  await first.close();

  const second = await startPlatform({ quiet: true, file });
  const later = createVisitor(second);
  for (const cookie of visitor.cookies) later.cookies.set(...cookie);
  expect((await later.get("/users/me")).body).toMatchObject({ bio: "Still here" });
  await second.close();
});

it("isn't started with a file that can't hold its data", () => {
  const folder = mkdtempSync(join(tmpdir(), "korvane-"));
  const text = join(folder, "text");
  const settings = join(folder, "settings.json");
  writeFileSync(text, "korvane");
  writeFileSync(settings, '{ "name": "korvane" }');
  for (const [file, reason] of [
    ["", "EISDIR"],
    [folder, "EISDIR"],
    [join(folder, "missing/data.json"), "ENOENT"],
    [text, "is not valid JSON"],
    [settings, "it holds something else"],
  ] as const) {
    const args = ["scripts/start.mjs", "--port=0", `--file=${file}`];
    const { stderr } = spawnSync("node", args, { encoding: "utf8", timeout: 20_000 });
    expect(stderr).toContain(`The data can't be kept in ${file || process.cwd()}: `);
    expect(stderr).toContain(reason);
  }
  expect(readFileSync(settings, "utf8")).toBe('{ "name": "korvane" }');
});

it("shows the names of deleted records where others refer to them, also after a restart", async () => {
  const file = join(mkdtempSync(join(tmpdir(), "korvane-")), "data.json");
  const opened = async () => {
    const running = await startPlatform({ quiet: true, file });
    const [alex, jonas] = [createVisitor(running), createVisitor(running)];
    await Promise.all([alex.signIn("alex"), jonas.signIn("jonas")]);
    const read = async () => ({
      plans: (await jonas.get("/plans/active")).body.data,
      supplements: (await jonas.get("/plan-supplements")).body.data,
      workouts: (await jonas.get("/workout-logs?limit=5")).body.data,
    });
    return { running, alex, jonas, read };
  };
  const first = await opened();
  const before = await first.read();
  const { food } = before.plans[0].meals[0].foods[0];
  const { supplement } = before.supplements[0];
  const { exercise } = before.workouts[0].exercises[0];
  const { routine } = before.workouts[0];
  expect([food, supplement, exercise, routine].map(({ name }) => typeof name)).not.toContain("undefined");
  const paths = [
    `/foods/${food.id}`,
    `/supplements/${supplement.id}`,
    `/exercises/${exercise.id}`,
    `/routines/${routine.id}`,
  ];
  for (const path of paths) expect((await first.alex.del(path)).status).toBe(200);
  expect(await first.read()).toEqual(before);
  await first.running.close();

  const { running, alex, jonas, read } = await opened();
  expect(await read()).toEqual(before);
  const lists = ["/foods?limit=10000", "/supplements?take=10000", "/exercises?limit=10000", "/routines"];
  const listed = await Promise.all(lists.map(async (path) => JSON.stringify((await alex.get(path)).body)));
  for (const [at, { id }] of [food, supplement, exercise, routine].entries())
    expect(listed[at]).not.toContain(`"id":"${id}"`);
  expect((await jonas.get("/exercises/recent")).body.map(({ id }: { id: string }) => id)).not.toContain(
    exercise.id,
  );
  // A phone that keeps the workouts itself asks for its recent ones by their ids.
  expect((await jonas.get(`/exercises?id=${exercise.id}&limit=1`)).body.data).toEqual([]);
  // By this 404, phones that have stored the food learn that it was deleted.
  expect((await jonas.get(`/foods/${food.id}`)).status).toBe(404);
  expect((await alex.del(`/foods/${food.id}`)).status).toBe(404);
  // A recipe that holds it gets into a plan whole.
  const sara = createVisitor(running);
  await sara.signIn("sara");
  const [{ id: planId, meals }] = before.plans;
  const added = await sara.post("/plans/meal-assign", { planId, planMealId: meals[0].id, foodId: food.id });
  expect(added.body.data.food).toEqual(food);
  await running.close();
});

it("serves the browser build's page for every route, and no file outside its folder", async () => {
  const folder = mkdtempSync(join(tmpdir(), "korvane-"));
  const webDir = join(folder, "web");
  mkdirSync(webDir);
  writeFileSync(join(webDir, "index.html"), "the page");
  writeFileSync(join(webDir, "app.js"), "the app");
  writeFileSync(join(folder, "secret.js"), "a secret");
  const web = await startPlatform({ quiet: true, demo: false, webDir });
  const get = async (path: string) => {
    const response = await fetch(web.origin + path);
    return `${response.status} ${await response.text()}`;
  };
  expect(await get("/")).toBe("200 the page");
  expect(await get("/auth/reset-password?token=1")).toBe("200 the page");
  expect(await get("/app.js")).toBe("200 the app");
  expect(await get("/missing.js")).toBe("404 Not found");
  expect(await get("/..%2Fsecret.js")).toBe("404 Not found");
  await web.close();
});

it("closes although a page has a web socket to the dev server", async () => {
  const devServer = createServer().listen(0);
  await once(devServer, "listening");
  const expo = `http://127.0.0.1:${(devServer.address() as AddressInfo).port}`;
  const live = await startPlatform({ quiet: true, demo: false, expo });
  connect(live.port).write("GET /hot HTTP/1.1\r\nHost: page\r\nConnection: Upgrade\r\nUpgrade: ws\r\n\r\n");
  await once(devServer, "connection");
  await live.close();
  devServer.close();
});
