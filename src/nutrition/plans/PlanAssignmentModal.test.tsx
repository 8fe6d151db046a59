import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { plans } from "@/data/server/endpoints/plans";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { PlanAssignmentModal } from "./PlanAssignmentModal";

test("while a template is given the choice can't be left, so that nobody gives it twice", async () => {
  jest.spyOn(plans, "templates").mockResolvedValue({ data: [{ id: "cut", name: "Cut" }] });
  let answer: (reply: object) => void = () => undefined;
  const clone = jest
    .spyOn(plans, "clone")
    .mockReturnValue(new Promise((resolve) => (answer = resolve)) as never);
  const onClose = jest.fn();
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <PlanAssignmentModal open onClose={onClose} client={{ id: "mia", name: "Mia" }} />
      </InApp>
    </Cache>,
  );
  fireEvent.press(await screen.findByText("Cut"));
  await waitFor(() => expect(clone).toHaveBeenCalled());
  for (const way of ["Close", "Cancel"]) fireEvent.press(screen.getByRole("button", { name: way }));
  fireEvent.press(screen.getByText("Cut"));
  expect(onClose).not.toHaveBeenCalled();
  answer({});
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(clone).toHaveBeenCalledTimes(1);
});
