import { render, screen } from "@testing-library/react-native";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { DuePaymentsBoard } from "./DuePaymentsBoard";

test("no reminder is offered for a bill that the client has reported as paid", () => {
  const reported = { clientReportedPaidAt: "2026-12-20T10:00:00.000Z" };
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <DuePaymentsBoard
          summary={{
            dueBills: [
              { id: "1", client: { id: "mia", name: "Mia" }, metadata: reported },
              { id: "2", client: { id: "jonas", name: "Jonas" }, metadata: {} },
            ],
          }}
        />
      </InApp>
    </Cache>,
  );
  expect(screen.getAllByText("Client says paid")).toHaveLength(1);
  const [button, ...others] = screen.getAllByRole("button", { name: "Send reminder" });
  expect(button).toHaveAccessibilityValue({ text: "Jonas" });
  expect(others).toEqual([]);
});
