import { act, renderHook, waitFor } from "@testing-library/react-native";
import { messages } from "@/data/server/endpoints/messages";
import { queryKeys } from "@/data/server/query-keys";
import { withCache } from "../../test/with-cache";
import { isOptimisticMessageId, threadMessagesFromCache, useSendMessage } from "./conversations";

jest.mock("@/data/server/endpoints/messages", () => ({ messages: { send: jest.fn(), thread: jest.fn() } }));

const KEY = queryKeys.messagesThread("c1");
const message = (content: string) => ({ conversationId: "c1", content, senderId: "ann" });

function openThread(thread?: unknown) {
  const { client, wrapper } = withCache();
  if (thread) client.setQueryData(KEY, thread);
  const { result } = renderHook(() => useSendMessage(), { wrapper });
  const answers: { arrive: (reply: unknown) => void; refuse: (error: Error) => void }[] = [];
  jest
    .mocked(messages.send)
    .mockImplementation(
      () => new Promise((arrive, refuse) => answers.push({ arrive: arrive as never, refuse })),
    );
  const shown = () => threadMessagesFromCache(client.getQueryData(KEY)).map(({ content }) => content);
  return { client, result, answers, shown };
}

test("two messages at once stand apart; a refused one goes, the other becomes the server's", async () => {
  jest.spyOn(Date, "now").mockReturnValue(1000);
  const { client, result, answers, shown } = openThread([{ id: "m0", content: "Hi" }]);
  act(() => {
    result.current.mutate(message("one"));
    result.current.mutate(message("two"));
  });
  await waitFor(() => expect(shown()).toEqual(["Hi", "one", "two"]));
  await act(async () => answers[0]?.refuse(new Error("no")));
  expect(shown()).toEqual(["Hi", "two"]);
  await act(async () => answers[1]?.arrive({ data: { id: "m2", content: "two" } }));
  const ids = threadMessagesFromCache(client.getQueryData(KEY)).map(({ id }) => id);
  expect(ids).toEqual(["m0", "m2"]);
  jest.restoreAllMocks();
});

test("a reply without an id leaves the message waiting", async () => {
  const { client, result, answers } = openThread({ success: true, data: [] });
  act(() => result.current.mutate(message("one")));
  await waitFor(() => expect(answers).toHaveLength(1));
  await act(async () => answers[0]?.arrive({}));
  expect(client.getQueryData(KEY)).toMatchObject({
    success: true,
    data: [{ content: "one", pending: true }],
  });
  expect([isOptimisticMessageId(null), isOptimisticMessageId("optimistic:")]).toEqual([false, true]);
});
