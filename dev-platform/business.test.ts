/** @jest-environment node */
import { type RunningPlatform, startPlatform } from "./server";
import { createVisitor } from "./visitor";

let platform: RunningPlatform;
const visitors = { sara: null, jonas: null, daniel: null, mia: null } as unknown as Record<
  "sara" | "jonas" | "daniel" | "mia",
  ReturnType<typeof createVisitor>
>;
beforeAll(async () => {
  platform = await startPlatform({ quiet: true });
});
beforeEach(async () => {
  await platform.control.reset();
  for (const name of Object.keys(visitors) as (keyof typeof visitors)[]) {
    visitors[name] = createVisitor(platform);
    await visitors[name].signIn(name);
  }
});
afterAll(() => platform.close());

it("bills the account with an email address, and lets only the issuer change the bill's status", async () => {
  const { sara, jonas, daniel } = visitors;
  const before = (await sara.get("/bills")).body.data.summary;
  const body = { title: "May", amount: 99.5, clientEmail: "Jonas@example.com", dueDate: "2031-05-01" };
  const bill = (await sara.post("/bills", body)).body.data;
  expect(bill).toMatchObject({ status: "open", client: { id: "user-jonas" }, number: expect.any(String) });
  expect((await jonas.get("/notifications")).body).toContainEqual(
    expect.objectContaining({ type: "client_bill_created", relatedId: bill.id }),
  );
  expect((await sara.get("/bills")).body.data.summary.openAmount).toBe(before.openAmount + 99.5);

  const step = async (who: typeof sara, mode: string) =>
    (await who.post(`/bills/${bill.id}`, { mode })).status;
  expect([await step(daniel, "mark_paid"), await step(sara, "refund")]).toEqual([404, 409]);
  expect([await step(sara, "mark_paid"), await step(sara, "mark_paid")]).toEqual([200, 409]);
  expect([await step(sara, "refund"), await step(sara, "refund")]).toEqual([200, 409]);

  const changed = (await sara.patch(`/bills/${bill.id}`, { dueDate: null, amount: 80 })).body.data;
  expect(changed).toMatchObject({ title: "May", amount: 80, dueDate: null, client: { id: "user-jonas" } });
});

it("drops a reported payment and notifies the client when the amount or currency changes", async () => {
  const { sara, jonas } = visitors;
  const change = async (fields: object) => {
    await jonas.post("/bills/bill-open/report-paid", {});
    const { metadata } = (await sara.patch("/bills/bill-open", fields)).body.data;
    const told = (await jonas.get("/notifications")).body.filter(
      ({ type, relatedId }: Record<string, string>) =>
        type === "client_bill_created" && relatedId === "bill-open",
    );
    return [metadata.clientReportedPaidAt !== null, told.length];
  };
  expect(await change({ title: "June", amount: 120, currency: "EUR" })).toEqual([true, 1]);
  expect(await change({ amount: 90 })).toEqual([false, 2]);
  expect(await change({ currency: "gbp" })).toEqual([false, 3]);
});

it("drops a reported payment and notifies the new client when a bill changes its client", async () => {
  const { sara, jonas } = visitors;
  const hanna = createVisitor(platform);
  await hanna.signIn("hanna@example.com");
  await jonas.post("/bills/bill-open/report-paid", {});
  const changed = await sara.patch("/bills/bill-open", { clientEmail: "hanna@example.com" });
  expect(changed.body.data.metadata.clientReportedPaidAt).toBeNull();
  expect((await hanna.get("/notifications")).body).toContainEqual(
    expect.objectContaining({ type: "client_bill_created", relatedId: "bill-open" }),
  );
});

it("leaves an edited bill with its client, who may belong to another company by now", async () => {
  const { daniel, jonas } = visitors;
  const bill = { title: "May", amount: 40, clientEmail: "jonas@example.com" };
  const { id } = (await daniel.post("/bills", bill)).body.data;
  const person = (await platform.control.records("people")).find((one) => one.id === "user-jonas");
  const row = { ...person, id: "user-jonas", coachId: null, companyId: "elsewhere" };
  await platform.control.putRecord({ table: "people", row });
  await daniel.patch(`/bills/${id}`, { ...bill, title: "June" });
  expect((await jonas.get("/bills/mine")).body.data).toContainEqual(
    expect.objectContaining({ id, title: "June" }),
  );
});

it("shows an open bill as overdue after its due date, until it is paid or postponed", async () => {
  const { sara, jonas } = visitors;
  const bill = { title: "May", amount: 40, clientEmail: "jonas@example.com" };
  const { id, status } = (await sara.post("/bills", { ...bill, dueDate: "2026-05-01" })).body.data;
  expect(status).toBe("overdue");
  expect((await jonas.get(`/bills/${id}/payment-details`)).body.data.status).toBe("overdue");
  expect((await jonas.get("/bills/mine")).body.data).toContainEqual(
    expect.objectContaining({ id, status: "overdue" }),
  );
  const change = async (fields: object) =>
    (await sara.patch(`/bills/${id}`, { ...bill, status: "overdue", ...fields })).body.data.status;
  expect(await change({ title: "May, first half", dueDate: "2026-05-01" })).toBe("overdue");
  expect(await change({ dueDate: "2099-05-01" })).toBe("open");
  expect(await change({ dueDate: "2026-05-02" })).toBe("overdue");
  expect((await sara.post(`/bills/${id}`, { mode: "mark_paid" })).body.data.status).toBe("paid");
});

it("says whose pages show a client's bills", async () => {
  const placement = async (clientId: string) =>
    (await visitors.sara.get(`/bills?clientId=${clientId}`)).body.data.clientBillsPlacement;
  expect([await placement("client-luis"), await placement("user-jonas")]).toEqual(["company", "coach"]);
  expect((await visitors.daniel.get("/bills")).body.data.bills).toMatchObject([{ id: "bill-company" }]);
  expect((await visitors.jonas.post("/bills", { title: "May", amount: 5 })).status).toBe(403);
});

it("imports a CSV file of bills, or rejects the whole file", async () => {
  const { sara } = visitors;
  const send = (csv: string) => sara.post("/bills", { action: "import", csv });
  expect((await send("name,price\nMay,5")).body.code).toBe("INVALID_CSV");
  expect((await send("title,amount\n ,")).body.code).toBe("NO_BILLS");
  const before = (await sara.get("/bills")).body.data.bills.length;
  for (const [row, fault] of [
    ["June,99,50", '"50" is beyond the last column'],
    ['June,"1.200,50"', '"1.200,50" is no amount'],
    ["June", '"" is no amount'],
    [",5", "has no title"],
    ["June,-15.5", '"-15.5" is no amount'],
  ])
    expect((await send(`title,amount\nMay,5\n\n${row}`)).body.error).toContain(fault);
  expect((await send("title,amount,currency\nMay,99,50")).body.error).toMatch(/Row 2: "50" is no currency/);
  for (const day of ["05.02.2027", "2027-02-29", "soon"])
    expect((await send(`title,amount,dueDate\nMay,5,${day}`)).body.error).toContain(
      `Row 2: "${day}" is no day`,
    );
  expect((await sara.get("/bills")).body.data.bills).toHaveLength(before);
  const csv =
    "number,title,amount,dueDate,clientEmail\nA-1,May,5,2031-05-01T00:00:00.000Z,jonas@example.com\n\n,June,7,,";
  expect((await send(csv)).body.data.bills).toMatchObject([
    { number: "A-1", title: "May", client: { id: "user-jonas" }, dueDate: "2031-05-01", currency: "eur" },
    { title: "June", client: null, dueDate: null },
  ]);
});

it("assigns a bill to the account with its address once that is the issuer's client", async () => {
  const { sara, daniel } = visitors;
  const title = "First month";
  for (const issuer of [sara, daniel])
    await issuer.post("/bills", { title, amount: 40, clientEmail: "Nina@example.com" });
  await platform.control.addUser({ name: "Nina", email: "nina@example.com", password: "long enough" });
  const nina = createVisitor(platform);
  await nina.signIn("nina@example.com", "long enough");
  const own = async () => (await nina.get("/bills/mine")).body.data;
  await nina.post("/coaches/user-sara/request");
  expect(await own()).toEqual([]);
  const { id } = (await nina.get("/users/me")).body;
  await sara.put(`/coach/clients/${id}/assignment`, { status: "active" });
  // Sara's company has a client with the address, too.
  expect(await own()).toMatchObject([{ title }, { title }]);
  expect((await nina.get("/notifications")).body).toContainEqual(
    expect.objectContaining({ type: "client_bill_created", body: title }),
  );
  await nina.del("/users/me/coach?plans=keep");
  expect(await own()).toHaveLength(2);
});

it("pays a company's bills to its owner's account, and adds them to the owner's summary", async () => {
  const { daniel } = visitors;
  const details = { accountHolder: "Northlight", iban: "DE02120300000000202051", bic: "", bankName: "" };
  await daniel.put("/coach/bank-details", details);
  const luis = createVisitor(platform);
  await luis.signIn("luis@example.com");
  const { payee } = (await luis.get("/bills/bill-company/payment-details")).body.data;
  expect(payee).toMatchObject({ accountHolder: "Northlight" });

  await daniel.post("/payments/connect", { action: "set_country", countryCode: "CH" });
  await daniel.post("/bills", { title: "May", amount: 210 });
  const { openAmount } = (await daniel.get("/bills")).body.data.summary;
  expect(openAmount).toBe(210);
  expect((await daniel.get("/coach/business-summary")).body.data).toMatchObject({
    currency: "chf",
    outstanding: 210,
  });
});

it("rejects an IBAN or BIC with a typing error", async () => {
  const save = (iban: string, bic = "") =>
    visitors.sara.put("/coach/bank-details", { accountHolder: "Sara Lindt", iban, bic, bankName: "" });
  expect((await save("DE02 1203 0000 0000 2020 15")).body.code).toBe("INVALID_IBAN");
  expect((await save("DE02120300000000202051", "12")).body.code).toBe("INVALID_BIC");
  expect((await save("de02 1203 0000 0000 2020 51", "byladem1001")).body.data).toMatchObject({
    iban: "DE02120300000000202051",
    bic: "BYLADEM1001",
  });
});

it("lets each coaching request be answered only once, from either list", async () => {
  const { sara, mia } = visitors;
  const requestsOf = async (clientId: string) =>
    (await sara.get("/coach/matches")).body.data.filter(
      ({ client }: { client: { id: string } }) => client.id === clientId,
    );
  await sara.put("/coach/clients/client-zeynep/assignment", { status: "active" });
  expect(await requestsOf("client-zeynep")).toMatchObject([{ status: "ACCEPTED" }]);

  await mia.post("/coaches/user-sara/request", {});
  // It has its date before the coach looks.
  const stored = await platform.control.records("coachMatches");
  expect(stored).toContainEqual(expect.objectContaining({ clientId: "user-mia", status: "PENDING" }));
  const [{ id }] = await requestsOf("user-mia");
  expect((await sara.patch(`/coach/matches/${id}`, { status: "DECLINED" })).status).toBe(200);
  expect((await sara.patch(`/coach/matches/${id}`, { status: "ACCEPTED" })).status).toBe(409);
  expect((await mia.get("/notifications")).body).toContainEqual(
    expect.objectContaining({ type: "client_coach_removed" }),
  );
  await mia.post("/coaches/user-sara/request", {});
  const again = (await requestsOf("user-mia")).find(({ status }: { status: string }) => status === "PENDING");
  await sara.patch(`/coach/matches/${again.id}`, { status: "ACCEPTED" });
  expect((await mia.get("/users/me")).body).toMatchObject({ hasCoach: true });
});
