import { fireEvent, render, screen } from "@testing-library/react-native";
import { StyleSheet, View } from "react-native";
import { Alert, type AlertSeverity } from "./Alert";
import { Card } from "./Card";
import { ListGroup } from "./ListGroup";
import { MoreToggleRow } from "./MoreToggleRow";
import { overlayShadow, SHADOWS, shadow } from "./shadows";
import { Text } from "./Text";
import { ThemeProvider } from "./theme/ThemeProvider";

test("a shadow is written with its opacity in the colour", () => {
  expect(shadow({ color: "#D83036", offsetY: 3, blur: 10, opacity: 0.3 })).toEqual({
    boxShadow: "0px 3px 10px #D830364d",
  });
  expect(shadow({ color: "#000000", offsetY: 0, blur: 1, opacity: 0.02 }).boxShadow).toBe(
    "0px 0px 1px #00000005",
  );
  expect([overlayShadow(true).boxShadow, overlayShadow(false)]).toEqual([
    "0px 8px 24px #00000080",
    SHADOWS.md,
  ]);
});

test("a list draws lines between the rows that are there, and nothing without rows", () => {
  const lines = () =>
    screen.UNSAFE_getAllByType(View).filter(({ props }) => props.style?.height === StyleSheet.hairlineWidth);
  render(
    <ListGroup dividerInset={0}>
      {false}
      <Text>One</Text>
      {null}
      <Text>Two</Text>
    </ListGroup>,
  );
  expect(lines()).toHaveLength(1);
  screen.rerender(<ListGroup>{[false, null, "", 0]}</ListGroup>);
  expect(screen.toJSON()).toBeNull();
});

test("a caller's colours beat the card's; a severity that doesn't exist counts as info", () => {
  render(
    <>
      <Card testID="card" className="border-brand bg-m-paper" />
      <Alert severity={"fatal" as AlertSeverity} title="Something" />
    </>,
  );
  expect(screen.getByTestId("card").props.className).toBe(
    "rounded-card overflow-hidden border border-brand bg-m-paper",
  );
  expect(screen.getByText("Something").props.className).toContain("text-notice-info-ink");
});

test("a setting asks its caller to turn it over", () => {
  const onToggle = jest.fn();
  render(<MoreToggleRow label="Reminders" onToggle={onToggle} />, { wrapper: ThemeProvider });
  fireEvent(screen.getByLabelText("Reminders"), "valueChange", true);
  expect(onToggle.mock.calls).toEqual([[]]);
});
