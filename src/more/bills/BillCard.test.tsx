import { render, screen } from "@testing-library/react-native";
import { InApp } from "../../../test/InApp";
import { BillCard } from "./BillCard";

test("a screen reader hears everything that the card of a bill shows", () => {
  const bill = {
    id: "1",
    title: "Coaching",
    amount: 120,
    currency: "EUR",
    dueDate: "2026-03-05",
    status: "open",
  };
  render(<BillCard bill={bill} onPress={jest.fn()} />, { wrapper: InApp });
  const { accessibilityValue } = screen.getByRole("button", { name: "Coaching" }).props;
  const [title, ...rest] = screen.getAllByText(/./).map(({ props }) => String(props.children));
  expect(title).toBe("Coaching");
  expect(rest).toHaveLength(3);
  for (const shown of rest) expect(accessibilityValue.text).toContain(shown);
});
