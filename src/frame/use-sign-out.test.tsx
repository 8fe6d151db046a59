import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { clearOutbox, enqueueOutbox, listOutbox } from "@/data/device/outbox";
import { pendingMessagesOf } from "@/data/device/pending-messages";
import { dailyLogs } from "@/data/server/endpoints/daily-logs";
import { messages } from "@/data/server/endpoints/messages";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { useSendMessage } from "@/hooks/messages/conversations";
import * as session from "@/hooks/session";
import { notice } from "@/platform/notice";
import { mutateOnceWhole } from "@/sync/mutate-with-outbox";
import { InApp } from "../../test/InApp";
import { withQueue } from "../../test/with-queue";
import { isSigningOut, useSignOut } from "./use-sign-out";

jest.mock("./navigation", () => ({ resetToEntry: () => undefined }));

const phone = withQueue();
const wrapper = ({ children }: PropsWithChildren) => (
  <phone.wrapper>
    <InApp>{children}</InApp>
  </phone.wrapper>
);

test("a sign-out waits for a logged dish that is still being added to the library", async () => {
  const log = jest.spyOn(nutrition, "log").mockResolvedValue({ data: { id: "stew" } });
  jest.spyOn(dailyLogs, "get").mockResolvedValue({ data: null });
  let left: unknown;
  jest.spyOn(session, "endSession").mockImplementation(async () => {
    left = await listOutbox();
  });
  const { result } = renderHook(() => useSignOut(), { wrapper });
  const stew = (foodId?: string) =>
    ({ type: "MEAL_COMPLETED", payload: { mealName: "Stew", foodId } }) as const;
  const joining = new Promise<ReturnType<typeof stew>>((done) =>
    setTimeout(() => done(stew("food-stew")), 300),
  );
  void mutateOnceWhole("nutrition.log", stew(), joining);
  await act(() => result.current.signOut());
  expect(left).toEqual([]);
  expect(log).toHaveBeenCalledWith(stew("food-stew"), expect.anything());
});

test("a sign-out waits until all queued messages are sent", async () => {
  const send = jest.spyOn(messages, "send").mockImplementation(async (_, { content }) => {
    await new Promise((done) => setTimeout(done, 200));
    return { data: { id: content, content } };
  });
  jest.spyOn(messages, "thread").mockResolvedValue({ data: [] });
  let left: unknown;
  jest.spyOn(session, "endSession").mockImplementation(async () => {
    left = pendingMessagesOf(phone.owner).get().sent;
  });
  const { result } = renderHook(() => ({ ...useSignOut(), ...useSendMessage() }), { wrapper });
  await act(async () => {
    for (const content of ["I'm ill", "See you on Friday"])
      result.current.mutate({ conversationId: "sara", content, senderId: phone.owner });
    await result.current.signOut();
  });
  expect(left).toEqual([]);
  expect(send).toHaveBeenCalledTimes(2);
});

test("a refused message stops the sign-out, but not the next one", async () => {
  const left = jest.spyOn(session, "endSession").mockClear().mockResolvedValue();
  const refusal = Object.assign(new Error("Too long"), { status: 400 });
  jest.spyOn(messages, "send").mockRejectedValue(refusal);
  jest.spyOn(messages, "thread").mockResolvedValue({ data: [] });
  const onError = ({ message }: Error) => void notice.error(message);
  const { result } = renderHook(() => ({ ...useSignOut(), ...useSendMessage({ onError }) }), { wrapper });
  await act(async () => {
    result.current.mutate({ conversationId: "sara", content: "I'm ill", senderId: phone.owner });
    await result.current.signOut();
  });
  expect(pendingMessagesOf(phone.owner).get().drafts).toEqual({ sara: "I'm ill" });
  expect([left.mock.calls.length, isSigningOut.get()]).toEqual([0, false]);
  await act(() => result.current.signOut());
  expect(left).toHaveBeenCalledTimes(1);
});

test("an open question about unsent entries is answered by their arrival, unless the user has cancelled", async () => {
  const left = jest.spyOn(session, "endSession").mockClear().mockResolvedValue();
  jest.spyOn(dailyLogs, "get").mockResolvedValue({ data: null });
  phone.setOnline(false);
  const { result } = renderHook(() => useSignOut(), { wrapper });
  const askAndSend = async (answer?: () => void) => {
    await enqueueOutbox({ type: "nutrition.log", body: {} });
    await act(() => result.current.signOut());
    expect(result.current.dialog?.props).toMatchObject({ open: true });
    act(() => answer?.());
    await clearOutbox();
    await act(() => new Promise((done) => setTimeout(done, 1500)));
  };
  await askAndSend(() => result.current.dialog?.props.onCancel());
  // A refused entry leaves the queue as well.
  await askAndSend(() => notice.error("The meal wasn't logged"));
  await waitFor(() => expect(result.current.dialog?.props).toMatchObject({ open: false }));
  expect(left).not.toHaveBeenCalled();
  await askAndSend();
  await waitFor(() => expect(left).toHaveBeenCalledTimes(1));
});
