import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { queryKeys } from "@/data/server/query-keys";
import type { Routine } from "@/domain/training/records";
import { programRepository } from "@/hooks/training/program-repository";
import { toast } from "@/ui/notices/toast";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { WorkoutTemplatesSheet } from "./WorkoutTemplatesSheet";

jest.mock("@/platform/sounds", () => ({ playSound: jest.fn() }));
jest.spyOn(toast, "success").mockReturnValue("");

const OWN: Routine = { id: "own", name: "Legs", createdById: "ann", exercises: [{ id: "old" }] };
const GIVEN: Routine = { id: "given", programId: "plan", assignedToId: "ann", _count: { exercises: 5 } };
const TEMPLATE: Routine = { id: "template", name: "Template", createdById: "ann", isTemplate: true };
const list = jest.spyOn(programRepository, "listRoutines");
jest.spyOn(programRepository, "listPrograms").mockResolvedValue([{ id: "plan", title: "Strong at home" }]);
const onOpenWorkout = jest.fn();

function open(hasCoach = false) {
  const { client, wrapper: Cache } = withCache();
  client.setQueryData(queryKeys.me, { id: "ann" });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Cache>
      <InApp>{children}</InApp>
    </Cache>
  );
  const props = { onClose: jest.fn(), onEdit: jest.fn(), onOpenWorkout, hasCoach };
  render(<WorkoutTemplatesSheet open {...props} />, { wrapper });
}

test("an own workout is refetched before it starts, and can be deleted; an assigned one can only be started", async () => {
  list.mockResolvedValue([OWN, GIVEN, TEMPLATE]);
  jest.spyOn(programRepository, "getRoutine").mockResolvedValue({ ...OWN, exercises: [{ id: "new" }] });
  const remove = jest.spyOn(programRepository, "deleteRoutine").mockResolvedValue(null);
  open();
  fireEvent.press(await screen.findByText("Legs"));
  await waitFor(() => expect(onOpenWorkout.mock.lastCall?.[0].exercises).toEqual([{ id: "new" }]));
  expect(await screen.findByText(/Strong at home.* · 5 exercises, 5 sets/)).toBeOnTheScreen();
  expect(screen.queryByText("Template")).toBeNull();
  expect(screen.getAllByLabelText("More options")).toHaveLength(1);

  fireEvent.press(screen.getByLabelText("Delete"));
  fireEvent.press(screen.getByText("Delete"));
  await waitFor(() => expect(remove).toHaveBeenCalledWith("own"));
  await waitFor(() => expect(screen.queryByText("Delete workout?")).toBeNull());
});

test("a coached client can't change workouts, and a list that can't be loaded isn't shown as empty", async () => {
  list.mockResolvedValue([OWN]);
  open(true);
  await screen.findByText("Legs");
  expect(screen.queryByLabelText("Delete")).toBeNull();
  screen.unmount();

  list.mockRejectedValue(new Error("down"));
  open();
  expect(await screen.findByText("Try again")).toBeOnTheScreen();
  expect(screen.queryByText(/No saved workouts/)).toBeNull();
});
