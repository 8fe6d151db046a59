import { act, renderHook, waitFor } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { changeDraft, forgetPendingMessagesOf, pendingMessagesOf } from "@/data/device/pending-messages";
import { authClient } from "@/data/server/auth-client";
import { messages } from "@/data/server/endpoints/messages";
import { asArray } from "@/domain/replies";
import { notice } from "@/platform/notice";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { createVisitor } from "../../../dev-platform/visitor";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useChat } from "./chat";

const platform = runningPlatform();
const me = "user-jonas";

beforeEach(async () => {
  await platform.control.reset();
  writeLocalDataOwner(me);
  forgetPendingMessagesOf(me);
  await authClient.signIn.username({ username: "jonas", password });
});

/** The chat with the coach on screen. `poll` is what happens every five seconds. */
async function openChat(isInView: boolean) {
  const all = asArray(await messages.conversations());
  const conversation = all.find(({ companyId }) => !companyId);
  const { client, wrapper } = withCache();
  let drawn = 0;
  const { result, rerender } = renderHook(
    (props: { isInView: boolean }) => {
      drawn += 1;
      return useChat({ conversation, me, ...props });
    },
    { wrapper, initialProps: { isInView } },
  );
  await waitFor(() => expect(result.current.messages.length).toBeGreaterThan(0));
  const path = `/messages/${conversation?.id}`;
  return {
    client,
    path,
    result,
    rerender,
    drawn: () => drawn,
    poll: () =>
      act(async () => {
        await client.refetchQueries({ queryKey: ["messages", "thread"] });
        // The query cache notifies its subscribers asynchronously.
        await new Promise((resolve) => setTimeout(resolve));
      }),
    marks: async () => (await platform.control.requests({ method: "PUT", path })).length,
  };
}

test("only visible messages are marked as read, once; a failed mark is retried at the next poll", async () => {
  const { path, rerender, poll, marks } = await openChat(false);
  await poll();
  expect(await marks()).toBe(0);

  await platform.control.fault({ method: "PUT", path, status: 500, body: {}, times: 1 });
  rerender({ isInView: true });
  await waitFor(async () => expect(await marks()).toBe(1));
  await waitFor(async () => {
    await poll();
    expect(await marks()).toBe(2);
  });
  await poll();
  await poll();
  expect(await marks()).toBe(2);
});

test("a failed message isn't reported once its writer has signed out", async () => {
  const tell = jest.spyOn(notice, "error").mockReturnValue(undefined);
  const { client, path, result } = await openChat(false);
  await platform.control.fault({ method: "POST", path, status: 503, hold: true });
  act(() => result.current.send("Are you there?"));
  const tries = () => platform.control.requests({ method: "POST", path });
  await waitFor(async () => expect(await tries()).toHaveLength(1));
  writeLocalDataOwner(null);
  await platform.control.clearFaults();
  await waitFor(() => expect(client.isMutating()).toBe(0));
  expect(tell).not.toHaveBeenCalled();
});

test("neither a poll without news nor typing in the field re-renders the thread", async () => {
  const { result, poll, drawn } = await openChat(false);
  await poll();
  const before = drawn();
  await poll();
  act(() => changeDraft(me, "person:user-sara", () => "a letter"));
  expect(drawn()).toBe(before);

  const sara = createVisitor(platform);
  await sara.signIn("sara");
  const { id } = (await sara.post("/messages", { recipientId: me })).body.data;
  await sara.post(`/messages/${id}`, { content: "Something new" });
  await poll();
  await waitFor(() => expect(result.current.messages.at(-1)?.content).toBe("Something new"));
});

test("the draft for the gym moves along when its chat becomes that of the coach, and back", async () => {
  const gym = asArray(await messages.conversations()).find(({ companyId }) => companyId);
  const { wrapper } = withCache();
  const { rerender } = renderHook(
    (props: Pick<Parameters<typeof useChat>[0], "conversation">) => useChat({ ...props, me, isInView: true }),
    { wrapper, initialProps: { conversation: gym } },
  );
  const drafts = () => pendingMessagesOf(me).get().drafts;
  const [forGym, forOwner] = [`company:${gym?.companyId}:${me}`, "person:user-daniel"];
  act(() => changeDraft(me, forGym, () => "Are you open at"));
  rerender({ conversation: gym && { ...gym, companyId: null } });
  expect(drafts()).toEqual({ [forOwner]: "Are you open at" });
  rerender({ conversation: gym });
  expect(drafts()).toEqual({ [forGym]: "Are you open at" });
});
