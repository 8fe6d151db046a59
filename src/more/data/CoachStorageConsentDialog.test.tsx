import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { switchServerDataToDevice } from "@/data/device/move-to-phone";
import { clearOutbox } from "@/data/device/outbox";
import { clearPendingPhotoBlobs } from "@/data/device/pending-photos";
import { clearAllCollections, listRecords, putRecord, setLocalDataOwner } from "@/data/device/records";
import { isLocalStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { authClient } from "@/data/server/auth-client";
import { queryKeys } from "@/data/server/query-keys";
import type { CurrentUser } from "@/domain/records";
import { I18nProvider } from "@/i18n/provider";
import { setNoticePresenter } from "@/platform/notice";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { CoachStorageConsentDialog, type CoachStorageConsentDialogProps } from "./CoachStorageConsentDialog";
import { isStorageConsentRequired } from "./storage-consent";

const platform = runningPlatform();
const MOVE = { path: "/users/me/storage-mode" };

/** A client in device-only mode. */
beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  await setLocalDataOwner("user-mia");
  await clearAllCollections();
  await clearOutbox();
  rememberStorageMode("server");
  await switchServerDataToDevice();
  // They would go on being uploaded after a test's end.
  await clearPendingPhotoBlobs();
  await putRecord("health", "day:2020-01-02", { date: "2020-01-02", steps: 900 });
});

function show(props: Partial<CoachStorageConsentDialogProps> = {}, me: CurrentUser = {}) {
  const onMigrated = jest.fn();
  const cache = withCache();
  cache.client.setQueryData(queryKeys.me, { id: "user-mia", ...me });
  render(
    <I18nProvider>
      <CoachStorageConsentDialog open onMigrated={onMigrated} {...props} />
    </I18nProvider>,
    cache,
  );
  return onMigrated;
}
const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));
const tick = (name: string) => fireEvent.press(screen.getByRole("checkbox", { name }));
const isTicked = (name: string) => screen.queryByRole("checkbox", { name, checked: true }) !== null;

test("photos go only with measurements, and don't come back with them by themselves", () => {
  show();
  tick("Body measurements");
  expect(isTicked("Progress photos")).toBe(false);
  tick("Progress photos");
  expect(isTicked("Progress photos")).toBe(false);
  screen.getByText("Photos need body measurements to be shared too");
  screen.getByRole("button", { name: "Move 2 of 4 and connect" });
  tick("Body measurements");
  screen.getByRole("button", { name: "Move 3 of 4 and connect" });
});

test("an unticked box shows a hint that its data won't appear in the app", () => {
  show();
  const isSaid = () => screen.queryByText(/^What you leave out doesn't show in the app/) !== null;
  expect(isSaid()).toBe(false);
  tick("Workouts");
  expect(isSaid()).toBe(true);
  tick("Workouts");
  expect(isSaid()).toBe(false);
});

test.each([
  ["Move none of these", {}],
  ["Start fresh on the server", { hasCoach: true }],
])("with nothing ticked, the button of a required move says: %s", (label, me) => {
  show({ required: true }, me);
  for (const name of ["Food and daily logs", "Workouts", "Body measurements"]) tick(name);
  screen.getByRole("button", { name: label });
});

test("data that aren't chosen stay on the phone, health data along with the daily logs", async () => {
  const onMigrated = show({ required: true });
  const days = (await listRecords("dailyLog")).length;
  tick("Food and daily logs");
  press("Move 3 of 4");
  await waitFor(() => expect(onMigrated).toHaveBeenCalledTimes(1), { timeout: 10_000 });
  const onServer = async (table: string, person: string) =>
    (await platform.control.records(table)).filter((row) => Object(row)[person] === "user-mia").length;
  expect([await onServer("days", "userId"), await onServer("healthDays", "userId")]).toEqual([0, 0]);
  expect(await onServer("measurements", "clientId")).toBeGreaterThan(0);
  expect([await listRecords("dailyLog"), await listRecords("workoutLog")]).toEqual([
    expect.objectContaining({ length: days }),
    [],
  ]);
  expect(await listRecords("health")).not.toEqual([]);
});

test("an interrupted move shows its original choice, and is resumed with that", async () => {
  const onMigrated = show();
  tick("Workouts");
  await platform.control.fault({ ...MOVE, drop: "request" });
  press("Move 3 of 4 and connect");
  await screen.findByText(/The move isn't finished yet/);
  expect([isTicked("Workouts"), isTicked("Body measurements")]).toEqual([false, true]);
  tick("Workouts");
  expect(isTicked("Workouts")).toBe(false);
  expect(onMigrated).not.toHaveBeenCalled();

  await platform.control.clearFaults();
  press("Try again");
  await waitFor(() => expect(onMigrated).toHaveBeenCalledTimes(1), { timeout: 10_000 });
  expect([readStorageMove(), isLocalStorageMode()]).toEqual([null, false]);
  expect(await listRecords("workoutLog")).not.toEqual([]);
});

test("a refused move shows the server's message, and changes nothing", async () => {
  const onMigrated = show();
  await platform.control.fault({ ...MOVE, times: 1, status: 403, body: { error: "Not now" } });
  press("Move everything and connect");
  await screen.findByText("Not now");
  expect([readStorageMove(), isLocalStorageMode(), onMigrated.mock.calls]).toEqual([null, true, []]);
});

test("after the dialog was closed, the outcome is shown in a notice", async () => {
  const success = jest.fn();
  setNoticePresenter({ success });
  show();
  press("Move everything and connect");
  screen.unmount();
  await waitFor(() => expect(success.mock.lastCall?.[0]).toBe("Your data is on the server now."), {
    timeout: 10_000,
  });
});

test.each([
  [{ code: "LOCAL_STORAGE_CONSENT_REQUIRED" }, true],
  [new Error("No"), false],
  [undefined, false],
])("%p asks for the dialog: %s", (error, asks) => expect(isStorageConsentRequired(error)).toBe(asks));
