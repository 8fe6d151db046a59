import type { QueryClient } from "@tanstack/react-query";
import { waitFor } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { changeDraft, changePendingMessages, pendingMessagesOf } from "@/data/device/pending-messages";
import { authClient } from "@/data/server/auth-client";
import { messages } from "@/data/server/endpoints/messages";
import { queryKeys } from "@/data/server/query-keys";
import { withAdoptedDraft } from "@/domain/messages/pending";
import type { Message } from "@/domain/messages/records";
import { asArray } from "@/domain/replies";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import type { Fault } from "../../../dev-platform/traffic";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { clearArrivedTexts, sendMessage, settleLeftMessages } from "./message-sending";
import { threadMessagesFromCache } from "./thread-cache";

const platform = runningPlatform();
const [me, reader] = ["user-jonas", "person:user-sara"];

let id: string;
let client: QueryClient;

beforeEach(async () => {
  await platform.control.reset();
  writeLocalDataOwner(me);
  await authClient.signIn.username({ username: "jonas", password });
  const all = asArray(await messages.conversations());
  id = all.find(({ companyId }) => !companyId)?.id ?? "";
  changePendingMessages(me, () => ({ drafts: {}, sent: [] }));
  client = withCache().client;
});

const read = async () => asArray(await messages.thread(id));
const send = (content: string) =>
  sendMessage({ conversationId: id, reader, content, senderId: me }, client).then(
    () => "sent",
    () => "failed",
  );
const type = (text: string) => changeDraft(me, reader, () => text);
const field = () => pendingMessagesOf(me).get().drafts[reader] ?? "";
const underWay = () => pendingMessagesOf(me).get().sent;
const inThread = async (content: string) => {
  const rows = (await platform.control.records("messages")) as Message[];
  return rows.filter((row) => row.conversationId === id && row.content === content).length;
};
const fault = (of: Partial<Fault>) => platform.control.fault({ path: `/messages/${id}`, ...of });

test("a message whose response gets lost isn't duplicated, and the text typed since stays", async () => {
  client.setQueryData(queryKeys.messagesThread(id), await read());
  await fault({ method: "POST", drop: "response", times: 1 });
  type("On my way");
  const sending = send("On my way");
  expect([field(), underWay()]).toMatchObject(["", [{ content: "On my way" }]]);
  type("typed since");
  expect([await sending, await inThread("On my way"), field(), underWay()]).toEqual([
    "sent",
    1,
    "typed since",
    [],
  ]);
  const shown = threadMessagesFromCache(client.getQueryData(queryKeys.messagesThread(id)));
  expect(shown.at(-1)?.content).toBe("On my way");
});

test("a message in the thread matches only one of two equal ones: the text of the other returns", async () => {
  await fault({ method: "POST", drop: "response", times: 1 });
  const first = send("ok");
  const second = first.then(async () => {
    await fault({ method: "POST", drop: "request", times: 1 });
    return send("ok");
  });
  expect([await first, await second, await inThread("ok"), field()]).toEqual(["sent", "failed", 1, "ok"]);
});

test("after a refusal, the texts of all queued messages return in order, before what was typed since", async () => {
  await fault({ method: "POST", status: 400, body: { message: "No" } });
  const all = [send("one"), send("two"), send("three")];
  type("typed since");
  expect(await Promise.all(all)).toEqual(["failed", "failed", "failed"]);
  expect([field(), underWay()]).toEqual(["one\ntwo\nthree\ntyped since", []]);
});

/** The next message arrives, but its response gets lost. Its thread is fetched before, and can't be after. */
async function lose() {
  await fault({ method: "POST", drop: "response", times: 1 });
  client.setQueryData(queryKeys.messagesThread(id), await read());
  return fault({ method: "GET", drop: "request" });
}

test("a returned text whose message had arrived isn't sent again", async () => {
  let cut = await lose();
  expect([await send("Twice?"), field()]).toEqual(["failed", "Twice?"]);
  // It can't be told yet whether the first one has arrived, so nothing is sent.
  expect([await send("Twice?"), field()]).toEqual(["failed", "Twice?"]);
  await platform.control.clearFaults(cut);
  type("Twice?\nAnd more");
  expect(await send(field())).toBe("sent");
  expect([await inThread("Twice?"), await inThread("And more"), field()]).toEqual([1, 1, ""]);

  cut = await lose();
  await send("Seen");
  type(`${field()}\ntyped since`);
  await platform.control.clearFaults(cut);
  clearArrivedTexts(me, id, await read());
  expect([field(), underWay()]).toEqual(["typed since", []]);
});

test("nor is it if the next message contains it and fails, while a poll finds it in the thread", async () => {
  const cut = await lose();
  await send("Twice?");
  await platform.control.clearFaults(cut);
  const polled = await read();
  await fault({ method: "GET", drop: "request", times: 1 });
  type("Twice?\nAnd more");
  const sending = send(field());
  clearArrivedTexts(me, id, polled);
  expect([await sending, field()]).toEqual(["failed", "Twice?\nAnd more"]);
  expect(await send(field())).toBe("sent");
  expect([await inThread("Twice?"), await inThread("And more"), field()]).toEqual([1, 1, ""]);
});

test("a reply from a notification doesn't settle a returned text, and its own text joins the draft", async () => {
  const reply = (content: string) => sendMessage({ conversationId: id, content, senderId: me }, client);
  let cut = await lose();
  await send("Twice?");
  await platform.control.clearFaults(cut);
  await reply("Here");
  cut = await lose();
  await expect(reply("On my way")).rejects.toThrow();
  await platform.control.clearFaults(cut);
  changePendingMessages(me, (written) => withAdoptedDraft(written, id, reader));
  expect(field()).toBe("Twice?\nOn my way");
  type(`${field()}\ntyped since`);
  clearArrivedTexts(me, id, await read());
  expect([field(), underWay()]).toEqual(["typed since", []]);
});

test("nor is a returned text sent again if a failed reply moves it to another draft", async () => {
  const cut = await lose();
  await send("Twice?");
  await platform.control.clearFaults(cut);
  await fault({ method: "POST", status: 422, times: 1 });
  const reply = sendMessage({ conversationId: id, content: "On my way", senderId: me }, client);
  await Promise.allSettled([reply, send(field())]);
  clearArrivedTexts(me, id, await read());
  changePendingMessages(me, (written) => withAdoptedDraft(written, id, reader));
  expect([field(), underWay()]).toEqual(["On my way", []]);
});

test("a message that arrives after its text has returned isn't sent again", async () => {
  await fault({ method: "POST", drop: "request", times: 1 });
  expect([await send("Slow"), field()]).toEqual(["failed", "Slow"]);
  const createdAt = new Date().toISOString();
  const late = { id: "late", conversationId: id, senderId: me, content: "Slow", type: "text", createdAt };
  await platform.control.putRecord({ table: "messages", row: late });
  expect([await send(field()), await inThread("Slow"), field(), underWay()]).toEqual(["sent", 1, "", []]);
});

test("with only a stale thread to compare, an older equal message doesn't count as the new one", async () => {
  const daysAgo = new Date(Date.now() - 3 * 86_400_000).toISOString();
  client.setQueryData(queryKeys.messagesThread(id), await read(), { updatedAt: 1 });
  const older = { id: "older", conversationId: id, senderId: me, content: "ok", createdAt: daysAgo };
  await platform.control.putRecord({ table: "messages", row: older });
  const lose = (drop: "request" | "response") =>
    Promise.all([
      fault({ method: "GET", drop: "request", times: 1 }),
      fault({ method: "POST", drop, times: 1 }),
    ]);
  await lose("request");
  expect([await send("ok"), field()]).toEqual(["failed", "ok"]);
  changePendingMessages(me, () => ({ drafts: {}, sent: [] }));
  await lose("response");
  expect([await send("ok"), await inThread("ok"), field()]).toEqual(["sent", 2, ""]);
});

test("after a restart, arrived messages are settled and the texts of the others return", async () => {
  await send("arrived");
  const sent = { conversationId: id, reader, createdAt: new Date().toISOString() };
  const knownIds: string[] = [];
  const left = [
    { ...sent, id: "a", content: "arrived", knownIds },
    { ...sent, id: "b", content: "never arrived", knownIds },
    { ...sent, id: "c", content: "never went out" },
  ];
  changePendingMessages(me, (written) => ({ ...written, sent: left }));
  expect(await settleLeftMessages(me)).toBe(true);
  expect(field()).toBe("never arrived\nnever went out");
  expect(underWay()).toMatchObject([{ id: "b", isBack: true }]);
});

test.each([
  ["has arrived", { drop: "response" }, "two"],
  ["hasn't arrived", { status: 503 }, "one\ntwo"],
] as const)(
  "a message that fails after its writer has signed out, and %s, is settled at the next sign-in",
  async (_name, end, back) => {
    client.setQueryData(queryKeys.messagesThread(id), await read());
    const deadLine = await fault({ method: "POST", hold: true, ...end });
    const all = [send("one"), send("two")];
    const tries = () => platform.control.requests({ method: "POST", path: `/messages/${id}` });
    await waitFor(async () => expect(await tries()).toHaveLength(1));
    writeLocalDataOwner(null);
    await platform.control.clearFaults(deadLine);
    expect([await Promise.all(all), field()]).toEqual([["failed", "failed"], ""]);
    writeLocalDataOwner(me);
    expect([await settleLeftMessages(me), field()]).toEqual([true, back]);
  },
);
