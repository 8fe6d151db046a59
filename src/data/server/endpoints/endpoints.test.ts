import { FORM_REQUEST_TIMEOUT_MS, REQUEST_TIMEOUT_MS } from "../api";
import * as transport from "../exchange";
import { backup } from "./backup";
import { billing } from "./billing";
import { body } from "./body";
import { coach } from "./coach";
import { diet } from "./diet";
import { integrations } from "./integrations";
import { library } from "./library";
import { messages } from "./messages";
import { platform } from "./platform";
import { programs } from "./programs";
import { qs } from "./qs";
import { routineExercises } from "./routine-exercises";

const sent = jest.spyOn(transport, "fetchWithTimeout").mockImplementation(async () => ({
  response: new Response("{}"),
  text: async () => "{}",
}));

/** The request that an operation sends: method, path below `/api`, body and timeout. */
async function requestOf(call: Promise<unknown>) {
  await call;
  const [address, init, deadline] = sent.mock.lastCall ?? [];
  return [`${init?.method} ${address?.split("/api")[1]}`, init?.body, deadline];
}

it.each([
  [undefined, ""],
  [{ a: null, b: undefined, c: "", d: [], e: [null, ""] }, ""],
  [{ limit: 0, all: false, q: "a b&c" }, "?limit=0&all=false&q=a+b%26c"],
  [{ id: ["1", "", "2"], limit: 2 }, "?id=1&id=2&limit=2"],
])("the query of %j", (params, query) => expect(qs(params)).toBe(query));

it.each<[string, string | undefined, () => Promise<unknown>]>([
  ["DELETE /programs/a%2Fb/routines?routineId=c%20d", undefined, () => programs.detachRoutine("a/b", "c d")],
  ["GET /foods/openfoodfacts?q=oat%20milk", undefined, () => library.searchOpenFoodFacts("oat milk")],
  ["GET /exercises?limit=0", undefined, () => library.exercisesByIds([])],
  ["GET /integrations/health/days?from=2026-01-02", undefined, () => integrations.healthDays("2026-01-02")],
  ["GET /musculature/status", undefined, () => platform.musculatureStatus()],
  ["DELETE /coach/1/clients/2", undefined, () => coach.removeClient("1", "2")],
  ["DELETE /coach/1/clients/2?plans=keep", undefined, () => coach.removeClient("1", "2", "keep")],
  ["POST /routine-exercises/1/sets", "{}", () => routineExercises.addSet("1")],
  ["POST /bills/1/report-paid", "{}", () => billing.reportBillPaid("1")],
  ["POST /bills", '{"action":"import"}', () => billing.importBills({ action: "x" })],
  ["POST /diet/generate-plan", '{"preview":true}', () => diet.previewPlan({ preview: false })],
  ["PUT /messages/1", undefined, () => messages.markRead("1")],
  ["DELETE /notifications", '{"ids":["1"]}', () => platform.deleteNotifications({ ids: ["1"] })],
])("%s", async (request, content, call) => {
  expect(await requestOf(call())).toEqual([request, content, REQUEST_TIMEOUT_MS]);
});

it("gives pictures and backups the longer timeout", async () => {
  const photo = { measurementId: "1", angle: "front", imageBase64: "" };
  for (const call of [backup.get(async () => null), backup.save({}), body.uploadPhoto(photo)])
    expect((await requestOf(call))[2]).toBe(FORM_REQUEST_TIMEOUT_MS);
});

it("sends no request if an id is missing", async () => {
  sent.mockClear();
  for (const id of ["", ".."]) await expect(programs.remove(id)).rejects.toThrow("No id");
  // Without its ids this would delete every notification, so it must not compile.
  // @ts-expect-error
  const call = () => platform.deleteNotifications({ ids: undefined });
  expect([call, sent.mock.calls.length]).toEqual([expect.any(Function), 0]);
});
