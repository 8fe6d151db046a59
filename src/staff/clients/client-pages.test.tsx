import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { useState } from "react";
import { Text } from "react-native";
import { api } from "@/data/server/api";
import type { ClientPage } from "@/domain/staff/client-access";
import type { CoachClient } from "@/domain/staff/records";
import { withWorkspace } from "../../../test/with-workspace";
import { useAdminSubpageState } from "../frame/header-slots";
import { CoachClientDetail, type CoachClientDetailProps } from "./CoachClientDetail";
import { CoachFollowUpDrawer } from "./hub/CoachFollowUpDrawer";

jest.mock("expo-router", () => ({
  ...jest.requireActual("expo-router"),
  useIsFocused: () => true,
  useLocalSearchParams: () => ({}),
}));
jest.mock("@/platform/date-dialog", () => ({}));
jest.mock("@/data/server/auth-client", () => ({ isNobodySignedIn: async () => false }));

const MIA: CoachClient = { id: "mia", name: "Mia", assignmentId: "a1", complianceRate: 0 };

/** Mocks responses by the end of the path. All other requests stay pending. */
function answer(replies: Readonly<Record<string, unknown>>) {
  jest.spyOn(api, "get").mockImplementation(async (path) => {
    const found = Object.entries(replies).find(([end]) => path.replace(/\?.*/, "").endsWith(end));
    return found ? (found[1] as never) : new Promise<never>(() => undefined);
  });
}

function Bar() {
  const page = useAdminSubpageState();
  return <Text onPress={page?.onBack}>{`at ${page?.title}`}</Text>;
}

const onBack = jest.fn();

function Pages({ start, ...props }: Partial<CoachClientDetailProps> & { start: ClientPage }) {
  const [tab, setTab] = useState(start);
  return (
    <>
      <Bar />
      <CoachClientDetail client={MIA} tab={tab} onTabChange={setTab} onBack={onBack} {...props} />
    </>
  );
}

const show = (start: ClientPage, props?: Partial<CoachClientDetailProps>) =>
  render(<Pages start={start} {...props} />, withWorkspace());

beforeEach(() => onBack.mockClear());

test("a link to the bills works as soon as they have arrived", async () => {
  answer({
    "/platform/flags": { paymentsLive: true },
    "/bills": { bills: [], clientBillsPlacement: "coach" },
  });
  show("bills");
  expect(screen.getByText("at Mia")).toBeOnTheScreen();
  expect(await screen.findByText("at Bills")).toBeOnTheScreen();
});

test("from the permissions the back button leads to the settings, the client and the list", () => {
  answer({});
  show("permissions");
  for (const title of ["at What they can edit", "at Client settings", "at Mia"])
    fireEvent.press(screen.getByText(title));
  expect(onBack).toHaveBeenCalledTimes(1);
});

test("the settings say what the steps goal is", async () => {
  answer({ "/steps-goal": { data: { targetSteps: 10_000 } } });
  show("settings");
  expect(await screen.findByText("Goal 10,000 steps")).toBeOnTheScreen();
});

test("nothing of a former client can be changed", () => {
  answer({});
  const renderMessages = () => <Text>chat</Text>;
  show("settings", { viewer: "company", isFormer: true, renderMessages });
  expect(screen.getByText("at Mia")).toBeOnTheScreen();
  for (const way of ["Message", "Messages", "Nutrition", "Client settings", "Book follow-up"])
    expect(screen.queryByText(way)).toBeNull();
  fireEvent.press(screen.getByText("Overview"));
  expect(screen.getByText("at Overview")).toBeOnTheScreen();
});

test("a pending client can get another status, but has no training pages, goals, reminders or invitations", () => {
  answer({ "/users/me": { id: "sara", companyId: "c1" } });
  const client = { ...MIA, assignmentStatus: "pending" };
  const { rerender } = show("home", { client });
  expect(screen.getByText("Pending")).toBeOnTheScreen();
  for (const way of ["Overview", "Training", "Progress", "Message", "Book follow-up"])
    expect(screen.queryByText(way)).toBeNull();
  fireEvent.press(screen.getByText("Client settings"));
  expect(screen.getByLabelText("Change status")).toBeOnTheScreen();
  for (const way of ["Steps goal", "What they can edit", "Check-in reminder", "Club invite"])
    expect(screen.queryByText(way)).toBeNull();

  rerender(<Pages start="settings" client={{ ...client, assignmentStatus: "active" }} />);
  expect(screen.getByText("What they can edit")).toBeOnTheScreen();
});

test("a check-in can't be booked until it is known whether there is one already", async () => {
  let tell: (day: object) => void = () => undefined;
  answer({ "/coach/clients/mia/today": new Promise((resolve) => (tell = resolve)) });
  show("home");
  const booking = () => screen.getByRole("button", { name: "Book follow-up" });
  expect(booking()).toBeDisabled();
  tell({ data: { nextSession: null } });
  await waitFor(() => expect(booking()).toBeEnabled());
});

test("another coach's program shows its own title, and no placeholder before that is loaded", async () => {
  let tell: (program: object) => void = () => undefined;
  answer({
    "/users/me": { id: "daniel" },
    "/programs": [{ id: "own", title: "My own" }],
    "/routines": ["own", "others"].map((programId) => ({ id: `day of ${programId}`, programId })),
    "/programs/others": new Promise((resolve) => (tell = resolve)),
  });
  show("training");
  await screen.findByText("My own");
  const asked = jest.mocked(api.get).mock.calls.map(([path]) => path);
  expect(asked.filter((path) => path.startsWith("/programs/"))).toEqual(["/programs/others"]);
  expect(screen.queryByText("Untitled plan")).toBeNull();
  await act(async () => tell({ data: { title: "Sara's strength" } }));
  await screen.findByText("Sara's strength");
  const [, deletion = screen.root] = screen.getAllByRole("button", { name: "Delete" });
  fireEvent.press(deletion);
  expect(await screen.findByText(/^Delete “Sara's strength”/)).toBeOnTheScreen();
});

const drawer = (props: { value?: number | null; isBookingSession?: boolean }) =>
  render(
    <CoachFollowUpDrawer
      open
      onClose={onBack}
      assignmentId="a1"
      clientId="mia"
      clientName="Mia"
      {...props}
    />,
    withWorkspace(),
  );
const save = () => screen.getByRole("button", { name: "Save" });

test("a stored interval that isn't among the options is kept", async () => {
  answer({ "/users/me": { id: "sara" } });
  const put = jest.spyOn(api, "put").mockResolvedValue({});
  drawer({ value: 10 });
  expect(screen.queryByRole("radio", { checked: true })).toBeNull();
  fireEvent.press(save());
  await waitFor(() => expect(onBack).toHaveBeenCalled());
  expect(put.mock.calls[0]?.slice(0, 2)).toEqual([
    "/coach/clients/a1/follow-up",
    { followUpIntervalDays: 10 },
  ]);
});

test("a check-in can't be booked until the coach's own id is loaded", async () => {
  const askers: ((me: object) => void)[] = [];
  answer({ "/users/me": new Promise((resolve) => askers.push(resolve)) });
  drawer({ isBookingSession: true });
  expect(screen.getByRole("radio", { name: "Every 7 days" })).toBeChecked();
  expect(save()).toBeDisabled();
  for (const tell of askers) tell({ id: "sara" });
  await waitFor(() => expect(save()).toBeEnabled());

  // Without an interval there is no next check-in.
  fireEvent.press(screen.getByRole("radio", { name: "Off" }));
  expect(screen.queryByText("Check-in date")).toBeNull();
  fireEvent.press(screen.getByRole("radio", { name: "Every 3 days" }));
  expect(screen.getByRole("checkbox")).not.toBeChecked();
});
