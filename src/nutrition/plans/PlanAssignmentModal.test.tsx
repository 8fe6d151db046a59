import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { PlanAssignmentModal } from "./PlanAssignmentModal";

function show(onClose = jest.fn()) {
  const { client, wrapper: Cache } = withCache();
  client.setQueryData(queryKeys.me, { id: "sara" });
  render(
    <Cache>
      <InApp>
        <PlanAssignmentModal open onClose={onClose} client={{ id: "mia", name: "Mia" }} />
      </InApp>
    </Cache>,
  );
}

test("the sheet can't be closed while a template is being assigned, so that nobody assigns it twice", async () => {
  jest.spyOn(plans, "templates").mockResolvedValue({ data: [{ id: "cut", name: "Cut" }] });
  let answer: (reply: object) => void = () => undefined;
  const clone = jest
    .spyOn(plans, "clone")
    .mockReturnValue(new Promise((resolve) => (answer = resolve)) as never);
  const onClose = jest.fn();
  show(onClose);
  fireEvent.press(await screen.findByText("Cut"));
  await waitFor(() => expect(clone).toHaveBeenCalled());
  for (const way of ["Close", "Cancel"]) fireEvent.press(screen.getByRole("button", { name: way }));
  fireEvent.press(screen.getByText("Cut"));
  expect(onClose).not.toHaveBeenCalled();
  answer({});
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(clone).toHaveBeenCalledTimes(1);
});

test("a note names the plan that the client follows, and the templates don't wait for it", async () => {
  jest.spyOn(plans, "templates").mockResolvedValue({ data: [{ id: "cut", name: "Cut" }] });
  let answer: (reply: object) => void = () => undefined;
  jest.spyOn(plans, "active").mockReturnValue(new Promise((resolve) => (answer = resolve)) as never);
  show();
  expect(await screen.findByText("Cut")).toBeEnabled();
  expect(screen.queryByText(/Only one plan counts/)).toBeNull();
  answer([
    { name: "Empty", status: "active", meals: [] },
    { name: "Balanced week", status: "active", meals: [{ name: "Lunch" }] },
  ]);
  expect(await screen.findByText(/Balanced week.*Only one plan counts/)).toBeOnTheScreen();
});

test("a template with food on some days only names those days", async () => {
  const meal = (dayType: string, ...foods: object[]) => ({ dayType, foods });
  const egg = { foodId: "egg" };
  const of = (name: string, ...meals: object[]) => ({ id: name, name, meals });
  jest.spyOn(plans, "templates").mockResolvedValue({
    data: [
      of("The same every day", meal("everyday", egg)),
      of("Two snacks", meal("monday", egg), meal("friday", egg), meal("monday"), meal("sunday")),
      of("Half-filled", meal("monday"), meal("tuesday")),
      of("None"),
    ],
  });
  show();
  await screen.findByText("Two snacks");
  const lines = screen.getAllByText(/kcal/).map(({ props }) => props.children);
  expect(lines).toEqual([
    "0 kcal · 1 meal",
    "0 kcal · 2 meals · Mon, Fri",
    "0 kcal · 1 meal · no food yet",
    "0 kcal · 0 meals · no food yet",
  ]);
});
