import { QueryClient } from "@tanstack/react-query";
import { act, cleanup, fireEvent, waitFor } from "@testing-library/react-native";
import * as localization from "expo-localization";
import { router } from "expo-router";
import { screen } from "expo-router/testing-library";
import { reloadAsync } from "expo-updates";
import { exportLocalData, importLocalData } from "@/data/device/export-file";
import { switchServerDataToDevice } from "@/data/device/move-to-phone";
import type { Collection, DeviceRecord } from "@/data/device/records";
import { authClient } from "@/data/server/auth-client";
import { messages } from "@/data/server/endpoints/messages";
import { shiftedDate, toIsoDate } from "@/domain/dates";
import { unwrap } from "@/domain/replies";
import { resetToEntry } from "@/frame/navigation";
import { requestStartWorkout } from "@/frame/start-workout";
import { endSession, leaveEndedSession } from "@/hooks/session";
import { emitAppEvent, onAppEvent } from "@/platform/events";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import * as notifications from "../../test/fake-notifications";
import { runningPlatform } from "../../test/running-platform";
import { startApp } from "../../test/whole-app";

jest.mock("@react-native-community/datetimepicker", () => ({}));
const mockAhead: (() => unknown)[] = [];
jest.mock("@/frame/run-when-idle", () => ({
  runWhenIdle: (job: () => unknown) => void mockAhead.push(job),
}));
let mockIsBroken = false;
jest.mock("@/nutrition/NutritionTabScreen", () => ({
  NutritionTabScreen: () => {
    if (mockIsBroken) throw new Error("A record that nobody can draw");
    return jest.requireActual("@/nutrition/NutritionTabScreen").NutritionTabScreen();
  },
}));

const { DEFAULT_ACTION_IDENTIFIER, happen, startedBy } = notifications;
const platform = runningPlatform();

async function leave() {
  cleanup();
  await endSession(new QueryClient());
}

afterEach(leave);
afterEach(() => {
  mockIsBroken = false;
});

const tap = (identifier: string, data: object, date = 1) => ({
  actionIdentifier: DEFAULT_ACTION_IDENTIFIER,
  notification: { date, request: { identifier, content: { data }, trigger: null } },
});

let app: ReturnType<typeof startApp>;
const start = () => {
  app = startApp();
};

const isAt = (path: string, timeout = 20_000) =>
  waitFor(() => expect(app.getPathnameWithParams()).toBe(path), { timeout });

/** Waits for a page, and checks that it stays. */
async function staysAt(path: string) {
  await isAt(path);
  await act(() => new Promise((resolve) => setTimeout(resolve, 600)));
  expect(app.getPathnameWithParams()).toBe(path);
}

// On a new machine the app's files are compiled first. No test should wait for that.
beforeAll(async () => {
  await authClient.signIn.username({ username: "jonas", password });
  start();
  await isAt("/day", 240_000);
  for (const load of [...mockAhead]) await act(async () => void (await load()));
  await leave();
}, 300_000);

test.each([
  ["jonas", "/messages?id=c1", "/day"],
  ["sara", "/coach/messages?conversation=c1", "/coach/dashboard"],
])("the notification that started the app for %s opens its target, once", async (username, url, home) => {
  expect((await authClient.signIn.username({ username, password })).error).toBeNull();
  const message = tap(`message for ${username}`, { url, conversationId: "c1" });
  startedBy(message);
  start();
  await staysAt(url);
  app.unmount();

  startedBy(message);
  start();
  await staysAt(home);
});

test("a daily reminder opens its page every day", async () => {
  await authClient.signIn.username({ username: "jonas", password });
  const remind = (day: number) => tap("reminder", { url: `/train?day=${day}` }, day);
  startedBy(remind(1));
  start();
  await staysAt("/train?day=1");
  app.unmount();
  startedBy(remind(2));
  start();
  await staysAt("/train?day=2");
  act(() => happen("response", tap("bill", { url: "/more?bill=bill-open" })));
  await screen.findByText("I've paid");
});

const press = async (label: string) => fireEvent.press(await screen.findByText(label));

async function signInAs(name: string) {
  await press("I have an account");
  await press("Continue with Email");
  fireEvent.changeText(screen.getByTestId("sign-in-name"), name);
  fireEvent.changeText(screen.getByTestId("sign-in-password"), password);
  await press("Sign in");
}

test("a tapped notification opens its target after the sign-in, even one with a two-factor code", async () => {
  startedBy(tap("message for lea", { url: "/train?from=push" }));
  start();
  await signInAs("lea");
  await screen.findByTestId("two-factor-code");
  fireEvent.changeText(screen.getByTestId("two-factor-code"), await platform.control.twoFactorCode("lea"));
  await press("Verify");
  await staysAt("/train?from=push");
});

test("a second report of the ended session doesn't reset a sign-in that has begun", async () => {
  await authClient.signIn.username({ username: "jonas", password });
  start();
  await staysAt("/day");
  await act(() => endSession(new QueryClient()));
  act(() => resetToEntry());
  await press("I have an account");
  act(() => resetToEntry());
  await staysAt("/");
  expect(screen.getByText("Continue with Email")).toBeTruthy();
});

test("a reply typed into a notification is sent only by the account that was notified", async () => {
  const sent = async () =>
    (await platform.control.requests({ method: "POST", path: "/messages/:id" })).map(({ userId }) => userId);
  start();
  await signInAs("jonas");
  await staysAt("/day");
  await platform.control.endSessions("jonas");
  // The phone can't unregister while offline, so it still gets notifications of his messages.
  const drop = jest
    .spyOn(notifications, "unregisterForNotificationsAsync")
    .mockRejectedValue(new Error("No"));
  await leaveEndedSession(new QueryClient());
  app.unmount();

  const message = tap("message", { url: "/messages", conversationId: "conversation-sara-jonas" });
  startedBy({ ...message, actionIdentifier: "reply", userText: "On my way" } as typeof message);
  start();
  await signInAs("mia");
  drop.mockRestore();
  await staysAt("/day");
  expect(await sent()).toEqual([]);
  await endSession(new QueryClient());
  app.unmount();
  start();
  await signInAs("jonas");
  await waitFor(async () => expect(await sent()).toEqual(["user-jonas"]), { timeout: 10_000 });
});

test("a reply typed into a notification arrives before the app restarts for another time zone", async () => {
  await authClient.signIn.username({ username: "jonas", password });
  const answer = await messages.ensureConversation({ recipientId: "user-sara" });
  const conversationId = String(unwrap(answer)?.id);
  start();
  await staysAt("/day");
  const zone = jest.spyOn(localization, "getCalendars");
  zone.mockReturnValue([{ timeZone: "Asia/Tokyo" } as localization.Calendar]);
  await platform.control.fault({ method: "POST", path: "/messages/:id", delay: 1500 });
  const message = tap("message", { url: "/messages", conversationId }, 4);
  await act(async () => {
    emitAppEvent("focus");
    await new Promise((resolve) => setTimeout(resolve, 300));
    happen("response", { ...message, actionIdentifier: "reply", userText: "Landed" });
  });
  zone.mockRestore();
  const thread = async () => JSON.stringify(await messages.thread(conversationId, null));
  await waitFor(async () => expect(await thread()).toContain("Landed"), { timeout: 10_000 });
  expect(reloadAsync).not.toHaveBeenCalled();
  // Once the chat is closed, nothing is in use any more.
  app.unmount();
  await waitFor(() => expect(reloadAsync).toHaveBeenCalledTimes(1));
});

test("a sheet closes with its tab; a running workout stays open across tabs and notifications", async () => {
  await authClient.signIn.username({ username: "jonas", password });
  start();
  await staysAt("/day");
  act(() => router.replace("/more?view=settings"));
  fireEvent.press(await screen.findByText("Notifications"));
  await screen.findByText("New workout");
  act(() => router.replace("/train"));
  await staysAt("/train");
  await waitFor(() => expect(screen.queryByText("New workout")).toBeNull());

  const exercises = [{ exerciseId: "squat", exercise: { id: "squat", name: "squat" }, sets: 2 }];
  act(() => requestStartWorkout({ id: "legs", name: "Legs", exercises }));
  fireEvent.press(await screen.findByLabelText("Mark set 1 as done"));
  act(() => router.replace("/nutrition"));
  await staysAt("/nutrition");
  act(() => happen("response", tap("reminder", { url: "/more" }, 3)));
  await staysAt("/more");
  fireEvent.press(screen.getByText("Finish workout"));
  await screen.findByText("How was the workout?");
});

test("a tab that fails to render leaves the others usable, and can be retried", async () => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  mockIsBroken = true;
  await authClient.signIn.username({ username: "jonas", password });
  start();
  await staysAt("/day");
  act(() => router.navigate("/nutrition"));
  await screen.findByText("Something went wrong");
  expect(screen.getAllByRole("tab").length).toBeGreaterThan(0);
  act(() => router.navigate("/more?view=settings"));
  await screen.findByText("Notifications");
  act(() => router.navigate("/nutrition"));
  mockIsBroken = false;
  await press("Try again");
  await waitFor(() => expect(screen.queryByText("Something went wrong")).toBeNull());
});

/** Copies of a record. In each one another value, at any depth, has the wrong type. */
function spoilt(record: unknown, spoil = (value: unknown) => value): unknown[] {
  if (typeof record !== "object" || record === null) return [];
  return Object.entries(record).flatMap(([field, value]) => {
    const within = (changed: unknown) =>
      spoil(Array.isArray(record) ? record.with(Number(field), changed) : { ...record, [field]: changed });
    return [within({ no: { such: "value" } }), ...spoilt(value, within)];
  });
}

test("every tab opens after the import of a backup with fields of the wrong type", async () => {
  await authClient.signIn.username({ username: "mia", password });
  start();
  await staysAt("/day");
  await switchServerDataToDevice();
  const file = await exportLocalData();
  const day = (at: number) => toIsoDate(shiftedDate(new Date(), -at));
  for (const [name, records = []] of Object.entries(file.collections)) {
    const copies = records.slice(0, 2).flatMap((record) => spoilt(record)) as DeviceRecord[];
    expect([name, copies.length > 0]).toEqual([name, true]);
    // All copies are shown, on the latest days.
    file.collections[name as Collection] = copies.map((copy, at) => ({
      ...copy,
      ...(typeof copy.id === "string" && { id: `${copy.id}-${at}` }),
      ...(typeof copy.logDate === "string" && { logDate: day(at) }),
      ...(name === "health" && typeof copy.date === "string" && { date: day(at) }),
    }));
  }
  await importLocalData(file);
  const undrawn: unknown[] = [];
  onAppEvent("korvane:undrawn", (error) => undrawn.push((error as Error).stack));
  app.unmount();
  start();
  for (const tab of ["/day", "/train", "/nutrition", "/more"]) {
    act(() => router.navigate(tab as never));
    await staysAt(tab);
    expect([tab, ...undrawn]).toEqual([tab]);
  }
});

test("every tapped message opens its chat, also while another one opens", async () => {
  const conversation = async (recipientId: string) => {
    const answer = await messages.ensureConversation({ recipientId });
    return unwrap(answer)?.id;
  };
  await authClient.signIn.username({ username: "sara", password });
  const [jonas, luis] = [await conversation("user-jonas"), await conversation("client-luis")];
  start();
  await isAt("/coach/dashboard");
  let day = 0;
  const tapMessage = (conversationId: string | undefined) =>
    act(() => {
      day += 1;
      happen("response", tap("message", { url: `/coach/messages?conversation=${conversationId}` }, day));
    });
  const isOpenFor = (name: string) =>
    waitFor(() => expect(screen.getByRole("header", { name })).toBeTruthy(), { timeout: 20_000 });

  await platform.control.fault({ method: "POST", path: "/messages", delay: 1000 });
  tapMessage(jonas);
  await isOpenFor("Jonas Keller");
  tapMessage(luis);
  await isOpenFor("Luis Ortega");
  fireEvent.press(screen.getByLabelText("Back to clients"));
  await screen.findByPlaceholderText("Search clients…");
  tapMessage(luis);
  await isOpenFor("Luis Ortega");
});
