import { QueryClientProvider } from "@tanstack/react-query";
import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { routines } from "@/data/server/endpoints/routines";
import { asArray, unwrap } from "@/domain/replies";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { toast } from "@/ui/notices/toast";
import { DEMO_PASSWORD as password } from "../../../../dev-platform/demo/accounts";
import { InApp } from "../../../../test/InApp";
import { runningPlatform } from "../../../../test/running-platform";
import { RoutineEditorSheet } from "./RoutineEditorSheet";

const platform = runningPlatform();

/** The first set's weight of each routine with this name. */
const storedWeights = async (name: RegExp) =>
  asArray(await routines.list({ limit: 40 }))
    .filter((routine) => name.test(String(routine.name)))
    .map(({ exercises }) => exercises?.[0]?.setRows?.[0]?.weight);

/** Types a weight into an open workout, and duplicates it without leaving the field. */
async function typeAndDuplicate() {
  await authClient.signIn.username({ username: "mia", password });
  const made = unwrap(await routines.create({ name: "Heavy legs" }));
  await routines.addExercises(made?.id ?? "", { exerciseIds: ["exercise-dumbbell-goblet-squat"] });
  const client = createAppQueryClient();
  const onClose = jest.fn();
  render(
    <QueryClientProvider client={client}>
      <InApp>
        <RoutineEditorSheet
          open
          routineId={made?.id ?? ""}
          programTitle=""
          clientId={null}
          onClose={onClose}
          onDeleted={onClose}
        />
      </InApp>
    </QueryClientProvider>,
  );
  fireEvent.press(await screen.findByLabelText(/squat/i));
  fireEvent.changeText(screen.getByLabelText("Weight 1"), "82.5");
  const [moreOfAll] = screen.getAllByLabelText("More");
  if (moreOfAll) fireEvent.press(moreOfAll);
  fireEvent.press(await screen.findByText("Duplicate"));
  return onClose;
}

beforeEach(() => platform.control.reset());

test("a copy has the number typed last, also when storing that takes three seconds", async () => {
  await platform.control.fault({ path: "/routine-exercises/*/sets/*", delay: 3000 });
  const onClose = await typeAndDuplicate();
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(await storedWeights(/Heavy legs/)).toEqual([82.5, 82.5]);
});

test("nothing is copied when the number can't be stored", async () => {
  await platform.control.fault({ path: "/routine-exercises/*/sets/*", status: 500 });
  const failed = jest.spyOn(toast, "error");
  await typeAndDuplicate();
  await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
  expect(await storedWeights(/Heavy legs/)).toHaveLength(1);
});
