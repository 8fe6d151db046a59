import { chatsOf, clientNamed, foundChats } from "./chats";

const at = (day: number) => `2026-03-0${day}T10:00:00.000Z`;
const conversation = (id: string, client: string, day: number, companyId: string | null = null) => ({
  id,
  companyId,
  otherUser: { id: client },
  lastMessageAt: at(day),
});

const CLIENTS = [
  { id: "ada", name: "Ada King", email: "ada@example.com" },
  { id: "ben", email: "ben@example.com" },
  { id: "cleo", name: "Cleo", assignmentStatus: "inactive" },
  { id: "dora", name: "Dora", assignmentStatus: "inactive" },
  { id: "eli", name: "Éli" },
  { id: "finn", name: "Finn", assignmentStatus: "pending" },
];
const CONVERSATIONS = [
  conversation("of the company", "ada", 9, "gym"),
  conversation("ada now", "ada", 3),
  conversation("ada before", "ada", 1),
  conversation("cleo", "cleo", 2),
  conversation("eli", "eli", 4),
  conversation("a stranger", "zoe", 5),
];

test("each client has their latest conversation; pending and former clients are listed only with one", () => {
  const chats = chatsOf(CLIENTS, CONVERSATIONS, "Client");
  expect(
    foundChats(chats, "").map(({ id, name, conversation: own, hasLeft }) => [id, name, own?.id, hasLeft]),
  ).toEqual([
    ["eli", "Éli", "eli", false],
    ["ada", "Ada King", "ada now", false],
    ["cleo", "Cleo", "cleo", true],
    ["ben", "Client", undefined, false],
  ]);
  const found = (search: string) => foundChats(chats, search).map(({ id }) => id);
  expect([" KING ", "eli", "@example", "nobody"].map(found)).toEqual([["ada"], ["eli"], ["ada", "ben"], []]);
});

test.each([
  [{ client: "ben", conversation: "eli" }, "ben"],
  [{ conversation: "eli" }, "eli"],
  [{ conversation: "of the company" }, undefined],
  [{ conversation: "gone" }, undefined],
  [{}, undefined],
])("the URL params %j lead to the client %p", (address, client) =>
  expect(clientNamed(address, CONVERSATIONS)).toBe(client),
);
