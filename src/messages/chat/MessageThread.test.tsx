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
