import { render, screen } from "@testing-library/react-native";
import { InApp } from "../../../test/InApp";
import { MessageThread } from "./MessageThread";

test("a screen reader says who has written a message, in a gym's thread too", () => {
  const conversation = {
    id: "c",
    companyId: "gym",
    company: { name: "Iron" },
    otherUser: { id: "1", name: "Lena" },
  };
  const messages = ["me", "1", "2"].map((senderId) => ({ id: senderId, senderId, content: "Hi" }));
  render(<MessageThread conversation={conversation} messages={messages} me="me" />, { wrapper: InApp });
  expect(screen.getAllByText("Hi").map(({ props }) => props.accessibilityLabel)).toEqual([
    "Iron: Hi",
    "Lena: Hi",
    "You: Hi",
  ]);
});

test.each([
  ["its present owner", "me", "gym", ["You", "Iron", "Lena"], 2],
  ["one who coaches the client", "me", null, ["You", "You", "Lena"], 2],
  ["the client", "lena", "gym", ["Iron", "Iron", "You"], 1],
])("messages of a gym's former owners are on the gym's side, for %s", (_who, me, companyId, names, sent) => {
  const otherUser = me === "lena" ? { id: "me", name: "" } : { id: "lena", name: "Lena" };
  const conversation = { id: "c", clientId: "lena", companyId, company: { name: "Iron" }, otherUser };
  const messages = ["lena", "former", "me"].map((senderId) => ({ id: senderId, senderId, content: "Hi" }));
  render(<MessageThread conversation={conversation} messages={messages} me={me} />, { wrapper: InApp });
  expect(screen.getAllByText("Hi").map(({ props }) => props.accessibilityLabel)).toEqual(
    names.map((name) => `${name}: Hi`),
  );
  expect(screen.getAllByLabelText("Sent", { includeHiddenElements: true })).toHaveLength(sent);
});

test("screen readers get the day with each message, except for today's", () => {
  const today = new Date();
  const yesterday = new Date(today.getFullYear(), today.getMonth(), today.getDate() - 1, 12);
  const messages = [yesterday, yesterday, today].map((at, index) => ({
    id: `${index}`,
    senderId: "me",
    content: "Hi",
    createdAt: at.toISOString(),
  }));
  render(<MessageThread conversation={{ id: "c" }} messages={messages} me="me" />, { wrapper: InApp });
  const day = yesterday.toLocaleDateString("en-US", { month: "long", day: "numeric" });
  expect(screen.getAllByText("Hi").map(({ props }) => props.accessibilityLabel)).toEqual([
    "You: Hi",
    `You, ${day}: Hi`,
    `You, ${day}: Hi`,
  ]);
  // A screen reader would reach the line with the day after that day's messages.
  expect(screen.queryByText(day)).toBeNull();
  expect(screen.getByText(day, { includeHiddenElements: true })).toBeTruthy();
});
