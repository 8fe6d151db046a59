import { act, render } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { announceProgramMirrorStale, markProgramChangesUnsynced } from "@/data/device/programs/mirror";
import { pushOfflineProgramChanges } from "@/data/device/programs/push";
import { refreshProgramMirror } from "@/data/device/programs/refresh";
import { noteMove } from "@/data/device/storage-move";
import { I18nProvider } from "@/i18n/provider";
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

test("a refused edit doesn't prevent the refresh of the mirror", async () => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  jest.mocked(refreshProgramMirror).mockReset();
  jest.mocked(pushOfflineProgramChanges).mockRejectedValue(Object.assign(new Error("No"), { status: 403 }));
  markProgramChangesUnsynced();
  start();
  await pass();
  expect(refreshProgramMirror).toHaveBeenCalledTimes(1);
});

test("edits are pushed again a minute after the server has failed, with one message for all tries", async () => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  const tell = jest.spyOn(notice, "error").mockReturnValue(undefined);
  const failure = Object.assign(new Error("Out of memory"), { status: 500 });
  jest.mocked(pushOfflineProgramChanges).mockReset().mockRejectedValue(failure);
  markProgramChangesUnsynced();
  start();
  await act(() => jest.advanceTimersByTimeAsync(130_000));
  expect(pushOfflineProgramChanges).toHaveBeenCalledTimes(3);
  expect(tell).toHaveBeenCalledTimes(1);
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
