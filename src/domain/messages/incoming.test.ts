import { conversationWithNewMessage, latestOf } from "./incoming";

const [me, coach] = ["mia", "sara"];
const ago = (seconds: number) => new Date(Date.now() - seconds * 1000).toISOString();
const thread = (id: string, messageId: string, sentAt: number | string, senderId = coach) => ({
  id,
  latestMessage: {
    id: messageId,
    senderId,
    createdAt: typeof sentAt === "string" ? sentAt : ago(sentAt),
  },
});
const AT_ONCE = "2099-01-01T10:00:00.000Z";
const before = latestOf([thread("coach", "old", 500), thread("gym", "old too", 500)]);
const look = { before, me, open: null };

test.each([
  ["nothing at the first look", [thread("coach", "a", 1)], { ...look, before: null }, undefined],
  ["the first message of an empty list", [thread("coach", "a", 1)], { ...look, before: new Map() }, "coach"],
  ["nothing that stood there before", [thread("coach", "old", 1)], look, undefined],
  ["a message of 90 seconds ago", [thread("coach", "a", 90)], look, "coach"],
  ["none that is two minutes old", [thread("coach", "a", 120)], look, undefined],
  ["none of one's own", [thread("coach", "a", 1, me)], look, undefined],
  ["none of the open conversation", [thread("coach", "a", 1)], { ...look, open: "coach" }, undefined],
  ["the later of two", [thread("coach", "a", 9), thread("gym", "b", 2)], look, "gym"],
  ["the first of two at once", [thread("coach", "a", AT_ONCE), thread("gym", "b", AT_ONCE)], look, "coach"],
])("a look at the conversations brings %s", (_what, conversations, options, id) => {
  expect(conversationWithNewMessage(conversations, options)?.id).toBe(id);
});
