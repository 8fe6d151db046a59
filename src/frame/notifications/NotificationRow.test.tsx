import { render, screen } from "@testing-library/react-native";
import { InApp } from "../../../test/InApp";
import { NotificationRow } from "./NotificationRow";

test("a screen reader says which notifications are unread, and which one a bin deletes", () => {
  const nothing = jest.fn();
  const row = (title: string, isRead: boolean) => (
    <NotificationRow
      notification={{ title, body: "Look at it", isRead }}
      onOpen={nothing}
      onDelete={nothing}
    />
  );
  render(
    <>
      {row("New plan", false)}
      {row("Old plan", true)}
    </>,
    { wrapper: InApp },
  );
  const said = (name: string) =>
    screen.getAllByRole("button", { name }).map(({ props }) => props.accessibilityValue.text);
  expect(said("New plan")).toEqual(["Unread, Look at it"]);
  expect(said("Old plan")).toEqual(["Look at it"]);
  expect(said("Delete notification")).toEqual(["New plan", "Old plan"]);
});
