import { act, render } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { notice } from "@/platform/notice";
import { sessionStorage } from "@/platform/storage/device-storage";
import type { FlushOutcome } from "@/sync/sending/send-entry";
import { flushOutbox } from "@/sync/sending/sender";
import { OutboxFlush } from "./OutboxFlush";

jest.mock("@/sync/sending/sender", () => ({
  flushOutbox: jest.fn(),
  showWaitingEntries: async () => undefined,
}));
jest.mock("@/frame/SessionClaim", () => ({ useIsDeviceReadyFor: () => true }));

const NOTHING: FlushOutcome = { sent: 0, dropped: 0, failed: false };
const answer = (photos: Partial<FlushOutcome>) =>
  jest
    .mocked(flushOutbox)
    .mockImplementation(async ({ lane } = {}) => (lane === "photos" ? { ...NOTHING, ...photos } : NOTHING));
const photoTries = () =>
  jest.mocked(flushOutbox).mock.calls.filter(([pass]) => pass?.lane === "photos").length;
const start = () =>
  render(
    <I18nProvider>
      <OutboxFlush userId="mia" />
    </I18nProvider>,
  );
const happens = (event: string) => act(async () => emitAppEvent(event));

beforeEach(() => {
  jest.clearAllMocks();
  sessionStorage.removeItem("korvane.photo-flush-at");
});

test("photos pause after a failure, but after a forced flush only if the server has no photo storage", async () => {
  answer({});
  start();
  await happens("focus");
  for (const [event, outcome, tried] of [
    ["korvane:flush-outbox", { failed: true }, true],
    ["focus", { failed: true }, true],
    ["focus", {}, false],
    ["korvane:flush-outbox", {}, true],
  ] as const) {
    answer(outcome);
    const before = photoTries();
    await happens(event);
    expect([event, photoTries() > before]).toEqual([event, tried]);
  }

  sessionStorage.removeItem("korvane.photo-flush-at");
  answer({ failed: true, noPhotoStorage: true });
  await happens("korvane:flush-outbox");
  const before = photoTries();
  await happens("focus");
  expect(photoTries()).toBe(before);
});

test("nothing is reported after a sign-out", async () => {
  const tell = [jest.spyOn(notice, "success"), jest.spyOn(notice, "error")];
  let end = (_outcome: FlushOutcome) => {};
  jest.mocked(flushOutbox).mockReturnValue(
    new Promise((done) => {
      end = done;
    }),
  );
  const { unmount } = start();
  await happens("focus");
  unmount();
  await act(async () => end({ sent: 1, dropped: 1, failed: true }));
  for (const told of tell) expect(told).not.toHaveBeenCalled();
});
