import { renderHook } from "@testing-library/react-native";
import { getOpenConversationId } from "@/data/device/conversation-requests";
import { useChatFeedback } from "./use-chat-feedback";

const mockHeard: string[] = [];
jest.mock("@/ui/sounds", () => ({
  chatSounds: { sent: () => mockHeard.push("sent"), received: () => mockHeard.push("received") },
}));

const from = (senderId: string) => (id: string) => ({ id, senderId });
const [mine, theirs] = [from("mia"), from("sara")];
const OLD = [theirs("a"), mine("b")];

test("each new message is announced once, but not an older one that is the last again", () => {
  const chat = { conversationId: "c1", messages: OLD, myId: "mia", isActive: true };
  const { rerender } = renderHook(useChatFeedback, { initialProps: chat });
  const after = (change: Partial<typeof chat>) => {
    mockHeard.length = 0;
    rerender({ ...chat, ...change });
    return [...mockHeard];
  };
  expect(after({ messages: [...OLD, theirs("c")] })).toEqual(["received"]);
  const pending = [...OLD, theirs("c"), mine("optimistic:1")];
  expect(after({ messages: pending })).toEqual(["sent"]);
  expect(after({ messages: [...OLD, theirs("c"), mine("d")] })).toEqual(["sent"]);
  expect(after({ messages: pending })).toEqual([]);
  expect(after({ messages: [...OLD, theirs("c")] })).toEqual([]);
  expect(getOpenConversationId()).toBe("c1");

  // Out of view there is no sound; missed messages trigger it on return.
  const missed = [...OLD, theirs("e")];
  expect(after({ messages: missed, isActive: false })).toEqual([]);
  expect(getOpenConversationId()).toBeNull();
  expect(after({ messages: missed })).toEqual(["received"]);
  expect(after({ messages: [theirs("x")], conversationId: "c2" })).toEqual([]);
});
