import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/provider";
import { SessionFooter } from "./SessionFooter";

jest.unmock("@/ui/use-tap-guard");
jest.unmock("@/ui/use-pointer-events-once-seen");
jest.useFakeTimers();
jest.mock("@/platform/haptics", () => ({ playHaptic: jest.fn() }));

const footer = (onNext?: () => void, onFinish = jest.fn()) => (
  <I18nProvider>
    <SessionFooter
      startedAt={null}
      volumeKg={0}
      loggedSets={1}
      plannedSets={2}
      isSaving={false}
      onNext={onNext}
      onFinish={onFinish}
    />
  </I18nProvider>
);
const tap = (name: string, pageX = 200) =>
  fireEvent.press(screen.getByRole("button", { name }), {
    nativeEvent: { timestamp: performance.now(), pageX, pageY: 800 },
  });
const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test.each([
  [200, 2],
  [350, 3],
  [500, 2],
])(
  "paging on with a tap every %i ms, %i of them too many, doesn't end the workout",
  async (pause, tooMany) => {
    const onFinish = jest.fn();
    render(footer(() => screen.rerender(footer(undefined, onFinish))));
    // Longer than a double tap: the last workout ended with a tap at the same place.
    await wait(2000);
    tap("Next exercise");
    for (let taps = 0; taps < tooMany; taps++) {
      await wait(pause);
      // With the other thumb.
      tap("Finish workout", 320);
    }
    expect(onFinish).not.toHaveBeenCalled();
    await wait(1200);
    tap("Finish workout");
    expect(onFinish).toHaveBeenCalledTimes(1);
  },
);

test("a tap that was meant for the button shown during loading skips no exercise", async () => {
  const onNext = jest.fn();
  // The last test has tapped there, too.
  await wait(2000);
  render(footer(onNext));
  await wait(100);
  tap("Next exercise");
  expect(onNext).not.toHaveBeenCalled();
  await wait(300);
  tap("Next exercise");
  expect(onNext).toHaveBeenCalledTimes(1);
});
