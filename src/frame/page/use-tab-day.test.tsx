import { act, render, screen } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { PageShownContext } from "@/ui/page-shown";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHost } from "@/ui/sheet/SheetHost";
import { Text } from "@/ui/Text";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { useTabDay } from "./use-tab-day";

beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 4, 1, 23, 58) }));
afterEach(() => jest.useRealTimers());

function Tab({ isEditing }: { isEditing: boolean }) {
  return (
    <>
      <Text testID="day">{useTabDay()}</Text>
      <Sheet open={isEditing} />
    </>
  );
}

const app = ({ isEditing = false, isShown = true, isLogging = false }) => (
  <I18nProvider>
    <ThemeProvider>
      <SheetHost>
        <PageShownContext value={isShown}>
          <Tab isEditing={isEditing} />
        </PageShownContext>
        <Sheet open={isLogging} />
      </SheetHost>
    </ThemeProvider>
  </I18nProvider>
);

const day = () => screen.getByTestId("day", { includeHiddenElements: true }).props.children;
const pass = (minutes: number) => act(() => jest.advanceTimersByTime(minutes * 60_000));

test("a tab changes its day at midnight, but under a sheet only when that has closed", () => {
  render(app({}));
  pass(5);
  expect(day()).toBe("2026-05-02");

  screen.rerender(app({ isEditing: true }));
  pass(24 * 60);
  expect(day()).toBe("2026-05-02");
  screen.rerender(app({}));
  expect(day()).toBe("2026-05-03");

  // The phone slept while the sheet was open.
  screen.rerender(app({ isLogging: true }));
  jest.setSystemTime(new Date(2026, 4, 5, 7));
  act(() => emitAppEvent("focus"));
  expect(day()).toBe("2026-05-03");
  screen.rerender(app({}));
  expect(day()).toBe("2026-05-05");
});

test("a tab that is hidden with its open sheet keeps its day until the sheet has closed", () => {
  render(app({ isEditing: true }));
  screen.rerender(app({ isEditing: true, isShown: false }));
  pass(5);
  screen.rerender(app({ isEditing: true }));
  expect(day()).toBe("2026-05-01");
  screen.rerender(app({}));
  expect(day()).toBe("2026-05-02");

  // A sheet over another tab delays nothing.
  screen.rerender(app({ isShown: false, isLogging: true }));
  screen.rerender(app({ isShown: false }));
  pass(24 * 60);
  expect(day()).toBe("2026-05-03");
});
