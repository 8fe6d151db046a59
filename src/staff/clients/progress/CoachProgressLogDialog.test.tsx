import { fireEvent, render, screen } from "@testing-library/react-native";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { CoachProgressLogDialog } from "./CoachProgressLogDialog";

jest.mock("@/platform/date-dialog", () => ({}));

test("a figure with a missed comma is marked with its range, and stays unsaved", () => {
  const { wrapper } = withCache();
  render(
    <InApp>
      <CoachProgressLogDialog clientId="mia" open onClose={() => undefined} />
    </InApp>,
    { wrapper },
  );
  const next = () => screen.getByRole("button", { name: "Next: Photos" });
  const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
  for (const [label, wrong, right, range] of [
    ["Weight (kg)", "825", "82.5", "25–300"],
    ["Weight (kg)", "8,24", "82,4", "25–300"],
    ["Body Fat (%)", "152", "15.2", "1–70"],
    ["Waist", "928", "92.8", "10–400"],
  ] as const) {
    type(label, wrong);
    expect(screen.getByText(range)).toBeOnTheScreen();
    expect(next()).toBeDisabled();
    type(label, right);
    expect(screen.queryByText(range)).toBeNull();
    expect(next()).toBeEnabled();
  }
});
