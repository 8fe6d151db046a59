import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { noteDataHolder } from "@/data/device/data-origin";
import { enqueueOutbox, removeOutbox } from "@/data/device/outbox";
import { clearAllCollections, listRecords, putRecord } from "@/data/device/records";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { followStorageMode } from "@/data/device/user-storage-mode";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import type { CurrentUser } from "@/domain/records";
import { runDataJob, tellOutcome } from "@/hooks/storage/data-jobs";
import { I18nProvider } from "@/i18n/provider";
import * as sharing from "@/platform/files/share-file";
import { TextFile } from "@/platform/files/text-file";
import * as picker from "@/platform/files/text-file-picker";
import { isRestartBlocked } from "@/platform/lifecycle/restart-block";
import { setNoticePresenter } from "@/platform/notice";
import { isAwaitingUnanswered } from "@/sync/sending/settle-unanswered";
import { SheetHost } from "@/ui/sheet/SheetHost";
import { withQueue } from "../../../test/with-queue";
import { DataStorageSheet } from "./DataStorageSheet";

const phone = withQueue();

beforeEach(async () => {
  rememberStorageMode("local");
  await clearAllCollections();
});

function show(changes: Partial<CurrentUser> = {}) {
  const me = {
    id: phone.owner,
    role: "client",
    dataStorageMode: "local",
    storageChoiceAvailable: true,
    ...changes,
  } as const;
  jest.spyOn(users, "me").mockResolvedValue(me);
  phone.client.setQueryData(queryKeys.me, me);
  render(
    <I18nProvider>
      <SheetHost>
        <DataStorageSheet open onClose={() => undefined} />
      </SheetHost>
    </I18nProvider>,
    phone,
  );
}
const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));
const isDisabled = (role: "button" | "radio", name: RegExp) =>
  screen.getByRole(role, { name }).props.accessibilityState.disabled;

const DAY = "2026-05-01";
const file = {
  version: 1,
  exportedAt: "2026-05-02T00:00:00.000Z",
  collections: { dailyLog: [{ logDate: DAY }] },
};

test.each([
  ["no text of a backup", "<html>", "That file is not a Korvane backup."],
  ["another version", JSON.stringify({ ...file, version: 2 }), "Invalid backup file: unsupportedVersion"],
  ["a backup", JSON.stringify(file), "Restored 0 programs, 1 days, 0 workouts, 0 measurements and 0 photos."],
])("importing %s shows the outcome", async (_name, text, outcome) => {
  jest.spyOn(picker, "pickTextFile").mockResolvedValue({ open: () => TextFile.pack([text]) });
  show();
  press("Import");
  await screen.findByText(outcome);
  expect(await listRecords("dailyLog")).toHaveLength(text === JSON.stringify(file) ? 1 : 0);
});

test("an import asks before it replaces entries; cancelling that, or the file picker, shows no outcome", async () => {
  await putRecord("dailyLog", DAY, { logDate: DAY, lifestyleMetrics: { moodScore: 4 } });
  const picked = jest
    .spyOn(picker, "pickTextFile")
    .mockResolvedValue({ open: () => TextFile.pack([JSON.stringify(file)]) });
  show();
  press("Import");
  await screen.findByText("Replace entries on this device?");
  screen.getByText(/^1 entry on this device differs from the backup/);
  press("Cancel");
  await waitFor(() => expect(isDisabled("button", /^Import$/)).toBe(false));
  expect([await listRecords("dailyLog"), screen.queryByText(/^Restored/)]).toEqual([
    [expect.objectContaining({ lifestyleMetrics: expect.anything() })],
    null,
  ]);
  picked.mockResolvedValue(null);
  await act(async () => press("Import"));
  expect(screen.queryByText(/^Restored|not a Korvane/)).toBeNull();
});

test("if the sheet closes before a job can ask, a notice says that nothing was restored", async () => {
  await putRecord("dailyLog", DAY, { logDate: DAY, lifestyleMetrics: { moodScore: 4 } });
  const error = jest.fn();
  setNoticePresenter({ error });
  let read: (text: string) => void = () => undefined;
  const reading = new Promise<string>((resolve) => {
    read = resolve;
  });
  jest
    .spyOn(picker, "pickTextFile")
    .mockResolvedValue({ open: () => reading.then((text) => TextFile.pack([text])) });
  show();
  press("Import");
  await waitFor(() => expect(isRestartBlocked()).toBe(true));
  screen.unmount();
  read(JSON.stringify(file));
  await waitFor(() => expect(error.mock.lastCall?.[0]).toMatch(/^Nothing was saved or restored yet/));
  expect(await listRecords("dailyLog")).toEqual([
    expect.objectContaining({ lifestyleMetrics: expect.anything() }),
  ]);
});

test("the backup file bears the day of its export", async () => {
  const share = jest.spyOn(sharing, "shareTextFile").mockResolvedValue("file:///backup.json");
  show();
  press("Export");
  await screen.findByText("Backup file saved.");
  const [name, text = []] = share.mock.lastCall ?? [];
  let written = "";
  for await (const piece of text) written += piece;
  expect(name).toBe(`korvane-backup-${JSON.parse(written).exportedAt.slice(0, 10)}.json`);
});

test("a running job blocks all others, and a restart of the app", async () => {
  let end: () => void = () => undefined;
  const ended = new Promise<void>((resolve) => {
    end = resolve;
  });
  const job = runDataJob("backup", () => ended);
  await waitFor(() => expect(isRestartBlocked()).toBe(true));
  show();
  expect([
    isDisabled("radio", /^Cloud/),
    isDisabled("button", /^Export$/),
    isDisabled("button", /^Restore/),
  ]).toEqual([true, true, true]);
  end();
  await act(() => job);
  expect(isDisabled("radio", /^Cloud/)).toBe(false);
});

test("the status about photos being uploaded goes after the last one", async () => {
  const { id } = await enqueueOutbox({ type: "body.uploadPhoto", body: {} });
  show();
  const text = "1 photo is still being uploaded.";
  await act(async () => tellOutcome({ job: "move", severity: "success", text: "Moved", detail: text }));
  screen.getByText(text);
  await act(async () => void (await removeOutbox(id)));
  await waitFor(() => expect(screen.queryByText(text)).toBeNull());
});

test("a move that waits for the last changes says so", async () => {
  rememberStorageMode("server");
  show({ dataStorageMode: "server" });
  fireEvent.press(screen.getByRole("radio", { name: /^This device/ }));
  await runDataJob("move", async () => {
    await act(async () => isAwaitingUnanswered.set(true));
    screen.getByText(/^Your last changes are still on their way/);
    await act(async () => isAwaitingUnanswered.set(false));
    expect(screen.queryByText(/^Your last changes/)).toBeNull();
  });
});

test("on a phone without the data, the sheet says where they are until a backup is restored", async () => {
  noteDataHolder(phone.owner, false);
  await followStorageMode({ id: phone.owner, role: "client", dataStorageMode: "local" });
  show();
  await screen.findByText(/^Your data is on another device/);
  jest.spyOn(picker, "pickTextFile").mockResolvedValue({ open: () => TextFile.pack([JSON.stringify(file)]) });
  press("Import");
  await screen.findByText(/^Your data lives on this device only/);
});

test("with a coach the data stay on the server", () => {
  rememberStorageMode("server");
  show({ dataStorageMode: "server", storageChoiceAvailable: false });
  screen.getByText(/^While you have a coach/);
  expect([isDisabled("radio", /^Cloud/), isDisabled("radio", /^This device/)]).toEqual([true, true]);
  expect(screen.queryByRole("button", { name: "Export" })).toBeNull();
});

test("in device-only mode the backups stay available, even if the server offers no choice of storage", () => {
  show({ storageChoiceAvailable: false });
  expect(screen.queryByText(/^While you have a coach/)).toBeNull();
  expect([isDisabled("radio", /^Cloud/), isDisabled("button", /^Export$/)]).toEqual([true, false]);
});
