/** @jest-environment node */
import { type RunningPlatform, startPlatform } from "./server";
import { createVisitor } from "./visitor";

let platform: RunningPlatform;
let sara: ReturnType<typeof createVisitor>;
let daniel: ReturnType<typeof createVisitor>;
beforeAll(async () => {
  platform = await startPlatform({ quiet: true });
  sara = createVisitor(platform);
  daniel = createVisitor(platform);
  await Promise.all([sara.signIn("sara"), daniel.signIn("daniel")]);
});
afterAll(() => platform.close());

it("shares a coach's supplement with the team, but lets only its creator edit it", async () => {
  const { id } = (await sara.post("/supplements", { name: { en: "Broth" }, brand: "Roth", dosage: "1 cup" }))
    .body.data;
  const listOf = async (visitor: typeof sara, scope: string) =>
    (await visitor.get(`/supplements?scope=${scope}&search=broth`)).body.data.supplements;
  expect(await listOf(daniel, "team")).toMatchObject([{ id, type: "coach", createdById: "user-sara" }]);
  expect(await listOf(daniel, "mine")).toEqual([]);
  expect(await listOf(daniel, "catalog")).toEqual([]);

  expect((await daniel.put(`/supplements/${id}`, { brand: null })).status).toBe(403);
  expect((await daniel.del(`/supplements/${id}`)).status).toBe(403);
  const [row] = (await platform.control.records("supplements")).filter((one) => one.id === id);
  await platform.control.putRecord({
    table: "supplements",
    row: { ...row, id, status: "rejected" } as never,
  });
  const changed = await sara.put(`/supplements/${id}`, { brand: null, status: "approved" });
  expect(changed.body.data).toMatchObject({ brand: null, dosage: "1 cup", status: "rejected" });
});

it("lists a supplement of the catalogue until the superadmin rejects it", async () => {
  const alex = createVisitor(platform);
  await alex.signIn("alex");
  const found = async (visitor: typeof sara) =>
    (await visitor.get("/supplements?scope=catalog&search=magnesium")).body.data.total;
  expect(await found(sara)).toBe(1);
  await alex.put("/supplements/supplement-magnesium", { status: "rejected" });
  expect([await found(sara), await found(alex)]).toEqual([0, 1]);
  await alex.put("/supplements/supplement-magnesium", { status: "approved" });
});

it("assigns a template's supplements, and updates those that the client already has", async () => {
  const template = "supplement-template-basics";
  const { body } = await sara.post(`/supplement-templates/${template}/assign`, { clientId: "user-jonas" });
  expect(body.data.usageCount).toBe(2);
  const plan = (await sara.get("/plan-supplements?clientId=user-jonas")).body.data;
  expect(plan).toHaveLength(4);
  expect(plan).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ supplementId: "supplement-creatine", timing: "post_workout" }),
      expect.objectContaining({ supplementId: "supplement-magnesium", notes: "Not together with iron" }),
    ]),
  );
  expect(
    (await daniel.post(`/supplement-templates/${template}/assign`, { clientId: "user-jonas" })).status,
  ).toBe(403);
});
