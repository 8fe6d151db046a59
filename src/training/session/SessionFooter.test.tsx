import { fireEvent, render, screen } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/provider";
import { SessionFooter } from "./SessionFooter";

jest.unmock("@/ui/use-meant-taps");
jest.mock("@/platform/haptics", () => ({ playHaptic: jest.fn() }));

test("the second of two quick taps on the way on doesn't end the workout", () => {
  const onFinish = jest.fn();
  const footer = (onNext?: () => void) => (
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
  const tap = (name: string, timestamp: number) =>
    fireEvent.press(screen.getByRole("button", { name }), {
      nativeEvent: { timestamp, pageX: 200, pageY: 800 },
    });
  render(footer(() => screen.rerender(footer())));
  tap("Next exercise", 1000);
  tap("Finish workout", 1200);
  expect(onFinish).not.toHaveBeenCalled();
  tap("Finish workout", 2000);
  expect(onFinish).toHaveBeenCalledTimes(1);
});
