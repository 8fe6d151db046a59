import { act, render } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { announceProgramMirrorStale, markProgramChangesUnsynced } from "@/data/device/programs/mirror";
import { pushOfflineProgramChanges } from "@/data/device/programs/push";
import { refreshProgramMirror } from "@/data/device/programs/refresh";
import { noteMove } from "@/data/device/storage-move";
import { I18nProvider } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import * as signals from "@/platform/lifecycle/device-signals";
import { notice } from "@/platform/notice";
import { withCache } from "../../../test/with-cache";
import { ProgramOfflineSync } from "./ProgramOfflineSync";

jest.mock("@/data/device/programs/push", () => ({ pushOfflineProgramChanges: jest.fn() }));
jest.mock("@/data/device/programs/refresh", () => ({ refreshProgramMirror: jest.fn() }));
jest.mock("@/frame/SessionClaim", () => ({ useIsDeviceReadyFor: () => true }));

beforeEach(() => {
  jest.useFakeTimers();
  writeLocalDataOwner("mia");
});
afterEach(() => jest.useRealTimers());

const pass = () => act(() => jest.advanceTimersByTimeAsync(5000));

function start() {
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <I18nProvider>
        <ProgramOfflineSync userId="mia" />
      </I18nProvider>
    </Cache>,
  );
}

test("a change during a refresh of the mirror leads to another refresh", async () => {
  const refreshes: (() => void)[] = [];
  jest.mocked(refreshProgramMirror).mockImplementation(() => new Promise((done) => refreshes.push(done)));
  start();
  await pass();
  expect(refreshes).toHaveLength(1);
  announceProgramMirrorStale();
  await pass();
  expect(refreshes).toHaveLength(1);
  for (const done of refreshes) done();
  await pass();
  expect(refreshes).toHaveLength(2);
  refreshes[1]?.();
  await pass();
  expect(refreshes).toHaveLength(2);
});

/** A refusal whose text has words that a lost connection has as well. */
const failure = (status: number) =>
  Object.assign(new Error(status < 500 ? "Upload failed" : "No"), { status });

interface Tries {
  /** The status of each push, and of each refresh if they fail. */
  push: number;
  refresh?: number;
  pushes: number;
  refreshes: number;
}

test.each<[string, Tries]>([
  ["the server fails at an edit", { push: 500, pushes: 3, refreshes: 0 }],
  ["an edit is refused", { push: 403, pushes: 1, refreshes: 1 }],
  ["an edit is refused, and the refresh fails", { push: 403, refresh: 500, pushes: 1, refreshes: 1 }],
])("if %s, there is one message for all tries", async (_, { push, refresh, pushes, refreshes }) => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  const tell = jest.spyOn(notice, "error").mockReset().mockReturnValue(undefined);
  jest.mocked(pushOfflineProgramChanges).mockReset().mockRejectedValue(failure(push));
  jest.mocked(refreshProgramMirror).mockReset().mockResolvedValue(undefined);
  if (refresh) jest.mocked(refreshProgramMirror).mockRejectedValue(failure(refresh));
  markProgramChangesUnsynced();
  start();
  await act(() => jest.advanceTimersByTimeAsync(130_000));
  expect(pushOfflineProgramChanges).toHaveBeenCalledTimes(pushes);
  expect(refreshProgramMirror).toHaveBeenCalledTimes(refreshes);
  expect(tell).toHaveBeenCalledTimes(1);
});

test("a refresh that is due without a connection follows on reconnect", async () => {
  jest.mocked(pushOfflineProgramChanges).mockReset().mockResolvedValue({ synced: 0, conflicts: 0 });
  jest.mocked(refreshProgramMirror).mockReset().mockResolvedValue(undefined);
  start();
  await pass();
  const refreshes = jest.mocked(refreshProgramMirror).mock.calls.length;
  const online = jest.spyOn(signals, "isDeviceOnline").mockReturnValue(false);
  announceProgramMirrorStale();
  await pass();
  expect(refreshProgramMirror).toHaveBeenCalledTimes(refreshes);
  online.mockRestore();
  emitAppEvent("online");
  await pass();
  expect(refreshProgramMirror).toHaveBeenCalledTimes(refreshes + 1);
});

test("while a move takes the programs to the server, nothing else sends them", async () => {
  jest.mocked(pushOfflineProgramChanges).mockReset().mockResolvedValue({ synced: 1, conflicts: 0 });
  markProgramChangesUnsynced();
  noteMove("mia", { to: "server" });
  start();
  await pass();
  expect(pushOfflineProgramChanges).not.toHaveBeenCalled();
  noteMove("mia", null);
  announceProgramMirrorStale();
  await pass();
  expect(pushOfflineProgramChanges).toHaveBeenCalledTimes(1);
});
