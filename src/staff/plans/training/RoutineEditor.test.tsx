import NetInfo from "@react-native-community/netinfo";
import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { routines } from "@/data/server/endpoints/routines";
import { asArray, unwrap } from "@/domain/replies";
import * as signals from "@/platform/lifecycle/device-signals";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { toast } from "@/ui/notices/toast";
import { DEMO_PASSWORD as password } from "../../../../dev-platform/demo/accounts";
import { InApp } from "../../../../test/InApp";
import { runningPlatform } from "../../../../test/running-platform";
import { RoutineEditorSheet } from "./RoutineEditorSheet";

const platform = runningPlatform();
const SETS = "/routine-exercises/*/sets/*";
const failed = jest.spyOn(toast, "error");
const succeeded = jest.spyOn(toast, "success");
const isOnline = jest.spyOn(signals, "isDeviceOnline");
const report = jest.mocked(NetInfo.addEventListener).mock.calls[0]?.[0] as (state: object) => void;

/** Fakes whether the phone has a connection. */
function connect(isConnected: boolean) {
  isOnline.mockReturnValue(isConnected);
  act(() => report({ isConnected }));
}

/** The first set of each routine with this name. */
const storedSets = async (name: RegExp) =>
  asArray(await routines.list({ limit: 40 }))
    .filter((routine) => name.test(String(routine.name)))
    .map(({ exercises }) => exercises?.[0]?.setRows?.[0]);

const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const saveNow = () => fireEvent.press(screen.getByRole("button", { name: "Save now" }));

/** Compares counts, as printing an element that is still there takes seconds. */
const gone = (label: string | RegExp) =>
  waitFor(() => expect(screen.queryAllByLabelText(label).length).toBe(0));

/** Closes the workout, or opens it again. */
let show = (_isOpen: boolean) => {};

/** Opens a workout, and the sets of its first exercise. */
async function open(...others: string[]) {
  await authClient.signIn.username({ username: "mia", password });
  const made = unwrap(await routines.create({ name: "Heavy legs" }));
  await routines.addExercises(made?.id ?? "", { exerciseIds: ["exercise-dumbbell-goblet-squat", ...others] });
  const client = createAppQueryClient();
  const onClose = jest.fn();
  const sheet = (isOpen: boolean) => (
    <QueryClientProvider client={client}>
      <InApp>
        <RoutineEditorSheet
          open={isOpen}
          routineId={made?.id ?? ""}
          programTitle=""
          clientId={null}
          onClose={onClose}
          onDeleted={onClose}
        />
      </InApp>
    </QueryClientProvider>
  );
  render(sheet(true));
  show = (isOpen) => screen.rerender(sheet(isOpen));
  fireEvent.press(await screen.findByLabelText(/squat/i));
  return onClose;
}

/** Types a weight into an open workout, and duplicates it without leaving the field. */
async function typeAndDuplicate() {
  const onClose = await open();
  type("Weight 1", "82.5");
  const [moreOfAll] = screen.getAllByLabelText("More");
  if (moreOfAll) fireEvent.press(moreOfAll);
  fireEvent.press(await screen.findByText("Duplicate"));
  return onClose;
}

beforeEach(async () => {
  await platform.control.reset();
  jest.clearAllMocks();
  connect(true);
});

test("a duplicate has the number typed last, even if saving that takes three seconds", async () => {
  await platform.control.fault({ path: SETS, delay: 3000 });
  const onClose = await typeAndDuplicate();
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect((await storedSets(/Heavy legs/)).map((set) => set?.weight)).toEqual([82.5, 82.5]);
});

test("nothing is duplicated if the typed number can't be saved", async () => {
  await platform.control.fault({ path: SETS, status: 500 });
  await typeAndDuplicate();
  await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
  expect(await storedSets(/Heavy legs/)).toHaveLength(1);
});

test("“Routine saved” appears only once all input is stored, on a slow connection too", async () => {
  await platform.control.fault({ path: SETS, delay: 700 });
  const onClose = await open();
  type("Weight 1", "82.5");
  type("Reps 1", "6");
  fireEvent.press(screen.getByLabelText("RIR 1"));
  fireEvent.press(await screen.findByText("5+"));
  type("Routine name", "Heavier legs");
  saveNow();
  await waitFor(() => expect(succeeded).toHaveBeenCalledWith("Routine saved"));
  expect(await storedSets(/Heavier legs/)).toMatchObject([{ weight: 82.5, reps: 6, rir: "5+" }]);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test("“Routine saved” also waits for a choice made while the rest is being saved", async () => {
  await platform.control.fault({ path: SETS, delay: 1000 });
  const onClose = await open();
  const choose = async (label: string, text: string) => {
    fireEvent.press(screen.getByLabelText(label));
    fireEvent.press(await screen.findByText(text));
    await waitFor(() => expect(screen.getByLabelText(label)).toHaveTextContent(text));
  };
  await choose("RIR 1", "5+");
  saveNow();
  await choose("RIR 2", "4");
  expect(succeeded).not.toHaveBeenCalled();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  const sent = await platform.control.requests({ path: SETS });
  expect(sent.map(({ status }) => status)).toEqual([200, 200]);
});

test.each([
  ["before “Save now”", 0],
  ["after it", 700],
])("the editor stays open until a number that was refused %s has been reported", async (_, delay) => {
  await platform.control.fault({ path: SETS, status: 500, delay, times: 1 });
  const onClose = await open();
  type("Weight 1", "82.5");
  fireEvent(screen.getByLabelText("Weight 1"), "blur");
  if (!delay) await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
  saveNow();
  await waitFor(() => expect(failed).toHaveBeenCalledTimes(delay ? 1 : 2));
  await waitFor(() => expect(screen.getByRole("button", { name: "Save now" })).toBeEnabled());
  expect(onClose).not.toHaveBeenCalled();
  saveNow();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
});

test("“Save now” counts while a text is still being saved", async () => {
  await platform.control.fault({ method: "PUT", path: "/routines/:id", delay: 1000 });
  const onClose = await open();
  type("Add a note about this routine", "Slowly");
  const sent = () => platform.control.requests({ method: "PUT", path: "/routines/:id" });
  await waitFor(async () => expect(await sent()).toHaveLength(1));
  saveNow();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
});

test.each([true, false])(
  "a number typed without a connection is kept for “Save now” (phone claims to be online: %s)",
  async (online) => {
    const onClose = await open();
    isOnline.mockReturnValue(online);
    const cut = await platform.control.fault({ path: SETS, drop: "request" });
    type("Reps 1", "6");
    fireEvent(screen.getByLabelText("Reps 1"), "blur");
    await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
    await act(async () => undefined);
    expect(screen.getByLabelText("Reps 1").props.value).toBe("6");
    await platform.control.clearFaults(cut);
    isOnline.mockReturnValue(true);
    saveNow();
    await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
    expect(await storedSets(/Heavy legs/)).toMatchObject([{ reps: 6 }]);
  },
);

describe("without a connection", () => {
  const leave = () => fireEvent.press(screen.getByLabelText("Back"));
  const countRequests = async () =>
    (await platform.control.requests()).filter(({ method }) => method !== "GET").length;

  test.each(["Reps 1", "Routine name", "Note for this exercise"])(
    "leaving asks about unsaved input in “%s”, and “Discard” drops it for good",
    async (label) => {
      const onClose = await open();
      connect(false);
      type(label, "6");
      const before = await countRequests();
      leave();
      fireEvent.press(await screen.findByText("Keep editing"));
      expect([screen.getByLabelText(label).props.value, onClose.mock.calls]).toEqual(["6", []]);
      leave();
      fireEvent.press(await screen.findByText("Discard"));
      expect(onClose).toHaveBeenCalledTimes(1);
      connect(true);
      failed.mockClear();
      show(false);
      await gone("More");
      await act(async () => undefined);
      expect([await countRequests(), failed.mock.calls]).toEqual([before, []]);
    },
  );

  test.each([true, false])(
    "leaving saves pending input without asking once there is a connection again (phone claims to be online all the time: %s)",
    async (online) => {
      const onClose = await open();
      connect(online);
      const cut = await platform.control.fault({ method: "PUT", path: "/routines/*", drop: "request" });
      type("Routine name", "Heavier legs");
      await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
      // The phone reports a connection before there is one.
      connect(true);
      leave();
      fireEvent.press(await screen.findByText("Keep editing"));
      await platform.control.clearFaults(cut);
      leave();
      await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
      expect(await storedSets(/Heavier legs/)).toHaveLength(1);
      expect(screen.queryByText("Discard")).toBeNull();
    },
  );

  test("a number in a collapsed exercise is kept, and saved once there is a connection", async () => {
    await open();
    const fold = () => act(async () => void fireEvent.press(screen.getByLabelText(/squat/i)));
    connect(false);
    type("Reps 1", "6");
    await fold();
    await fold();
    expect(screen.getByLabelText("Reps 1").props.value).toBe("6");
    await fold();
    connect(true);
    await gone("Reps 1");
    await waitFor(async () => expect(await storedSets(/Heavy legs/)).toMatchObject([{ reps: 6 }]));
    expect(failed).not.toHaveBeenCalled();
  });

  test("an unsaved number survives a failed attempt to make a superset", async () => {
    await open("exercise-barbell-bench-press");
    const cut = await platform.control.fault({ path: "/routine-exercises/*", drop: "request" });
    type("Reps 1", "6");
    fireEvent(screen.getByLabelText("Reps 1"), "blur");
    await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
    for (const link of screen.getAllByLabelText("Make superset")) fireEvent.press(link);
    await waitFor(() => expect(failed).toHaveBeenCalledTimes(2));
    await waitFor(() => expect(screen.getAllByLabelText("Make superset")).toHaveLength(2));
    expect(screen.getByLabelText("Reps 1").props.value).toBe("6");
    await platform.control.clearFaults(cut);
    leave();
    await waitFor(async () => expect(await storedSets(/Heavy legs/)).toMatchObject([{ reps: 6 }]));
  });

  test("leaving asks after a second without a response, and closes once the input is saved", async () => {
    const onClose = await open();
    await platform.control.fault({ path: SETS, drop: "request", times: 1 });
    type("Reps 1", "6");
    fireEvent(screen.getByLabelText("Reps 1"), "blur");
    await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
    await platform.control.fault({ path: SETS, hold: true });
    leave();
    await screen.findByText("Keep editing");
    expect(onClose).not.toHaveBeenCalled();
    await platform.control.clearFaults();
    await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
    expect(screen.queryByText("Keep editing")).toBeNull();
  });
});

test("if the older of two saves in flight fails, its number doesn't replace the newer one", async () => {
  await open();
  await platform.control.fault({ path: SETS, drop: "request", delay: 500, times: 1 });
  for (const reps of ["6", "8"]) {
    type("Reps 1", reps);
    fireEvent(screen.getByLabelText("Reps 1"), "blur");
    await act(async () => undefined);
  }
  await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
  await waitFor(async () => expect(await storedSets(/Heavy legs/)).toMatchObject([{ reps: 8 }]));
  expect(screen.getByLabelText("Reps 1").props.value).toBe("8");
});

test("“Save now” doesn't close the editor while a number is unreadable", async () => {
  const onClose = await open();
  type("Reps 1", "8-10");
  for (const press of [1, 2, 3]) {
    saveNow();
    await waitFor(() => expect(failed).toHaveBeenCalledTimes(press));
    await act(async () => undefined);
  }
  expect([onClose, succeeded].map((call) => call.mock.calls)).toEqual([[], []]);
  type("Reps 1", "9");
  saveNow();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  expect(await storedSets(/Heavy legs/)).toMatchObject([{ reps: 9 }]);
});

test("“Save now” also reports an unreadable number in an exercise that was collapsed since", async () => {
  const onClose = await open();
  type("Reps 1", "8-10");
  fireEvent.press(screen.getByLabelText(/squat/i));
  // Nothing is on its way any more.
  await act(async () => undefined);
  saveNow();
  await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
  await act(async () => undefined);
  expect(onClose).not.toHaveBeenCalled();
  saveNow();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
});

test("an unreadable number is dropped with its removed exercise", async () => {
  const onClose = await open("exercise-barbell-bench-press");
  type("Reps 1", "8-10");
  fireEvent(screen.getByLabelText("Reps 1"), "blur");
  const [, menuOfSquat] = screen.getAllByLabelText("More");
  fireEvent.press(menuOfSquat as NonNullable<typeof menuOfSquat>);
  fireEvent.press(await screen.findByText("Remove exercise"));
  await gone("Reps 1");
  saveNow();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  expect(failed).not.toHaveBeenCalled();
});

test("an unreadable number isn't reported after a correction, and only once when the editor closes", async () => {
  const onClose = await open();
  const fold = () => act(async () => void fireEvent.press(screen.getByLabelText(/squat/i)));
  type("Reps 1", "8-10");
  await fold();
  await fold();
  type("Reps 1", "9");
  saveNow();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));

  type("Reps 1", "8-10");
  type("Reps 2", "8-10");
  expect(failed).not.toHaveBeenCalled();
  show(false);
  await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
  show(true);
  await screen.findByLabelText(/squat/i);
  saveNow();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(2));
  expect(failed).toHaveBeenCalledTimes(1);
});

test.each(["set", "exercise", "routine"])(
  "unreadable input in a deleted %s isn't reported when the editor closes",
  async (deleted) => {
    const onClose = await open("exercise-barbell-bench-press");
    const fold = () => act(async () => void fireEvent.press(screen.getByLabelText(/squat/i)));
    type("Reps 1", "8-10");
    await fold();
    if (deleted === "set") {
      await fold();
      fireEvent.press(screen.getByLabelText("Delete set 1"));
      await gone("Reps 3");
    } else {
      const menu = screen.getAllByLabelText("More")[deleted === "exercise" ? 1 : 0];
      fireEvent.press(menu as NonNullable<typeof menu>);
      fireEvent.press(await screen.findByText(deleted === "exercise" ? "Remove exercise" : "Delete routine"));
      if (deleted === "exercise") await gone(/squat/i);
      else {
        fireEvent.press(await screen.findByText("Delete"));
        await waitFor(() => expect(onClose).toHaveBeenCalled());
      }
    }
    show(false);
    await gone("More");
    await act(async () => undefined);
    expect(failed).not.toHaveBeenCalled();
  },
);

test("a note that was refused and then corrected doesn't keep the editor open", async () => {
  await platform.control.fault({ method: "PATCH", path: "/routine-exercises/*", status: 500, times: 1 });
  const onClose = await open();
  const fold = () => act(async () => void fireEvent.press(screen.getByLabelText(/squat/i)));
  type("Note for this exercise", "Slow");
  await fold();
  await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
  await fold();
  type("Note for this exercise", "Slowly");
  saveNow();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  expect(failed).toHaveBeenCalledTimes(1);
});

test("a change that failed and then succeeded doesn't keep the editor open", async () => {
  await platform.control.fault({ method: "DELETE", path: SETS, status: 500, times: 1 });
  const onClose = await open();
  const deleteSet = async () => fireEvent.press(await screen.findByLabelText("Delete set 3"));
  await deleteSet();
  await waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
  await deleteSet();
  await gone("Delete set 3");
  saveNow();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  expect(failed).toHaveBeenCalledTimes(1);
});
