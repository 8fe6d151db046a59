import { act, render } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { announceProgramMirrorStale } from "@/data/device/programs/mirror";
import { refreshProgramMirror } from "@/data/device/programs/sync";
import { I18nProvider } from "@/i18n/provider";
import { withCache } from "../../../test/with-cache";
import { ProgramOfflineSync } from "./ProgramOfflineSync";

jest.mock("@/data/device/programs/sync", () => ({ refreshProgramMirror: jest.fn() }));
jest.mock("@/frame/SessionClaim", () => ({ useIsDeviceReadyFor: () => true }));

test("what changes while the programs are being copied is copied right afterwards", async () => {
  jest.useFakeTimers();
  writeLocalDataOwner("mia");
  const copies: (() => void)[] = [];
  jest.mocked(refreshProgramMirror).mockImplementation(() => new Promise((done) => copies.push(done)));
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <I18nProvider>
        <ProgramOfflineSync userId="mia" />
      </I18nProvider>
    </Cache>,
  );
  const pass = () => act(() => jest.advanceTimersByTimeAsync(5000));
  await pass();
  expect(copies).toHaveLength(1);
  announceProgramMirrorStale();
  await pass();
  expect(copies).toHaveLength(1);
  for (const done of copies) done();
  await pass();
  expect(copies).toHaveLength(2);
  copies[1]?.();
  await pass();
  expect(copies).toHaveLength(2);
  jest.useRealTimers();
});
