import { act, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { MARK_GRIN_POINTS, markPath } from "../artwork/mark";
import { ThemeProvider } from "../theme/ThemeProvider";
import { grinStrokePath } from "./AnimatedBrandMark";
import { LaunchSplashOverlay } from "./LaunchSplashOverlay";
import { SplashView } from "./SplashView";

jest.mock("@/platform/accessibility/reduced-motion", () => ({ useReducedMotion: jest.fn(() => false) }));
// Replaces the flag, which stays set for a whole run, by one that each test can reset.
jest.mock("./launch-animation", () => ({
  launchAnimationHasPlayed: () => mockPlayed,
  markLaunchAnimationPlayed: () => {
    mockPlayed = true;
  },
}));
let mockPlayed = false;

beforeEach(() => {
  mockPlayed = false;
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

const app = (
  <ThemeProvider>
    <Text>Home</Text>
    <LaunchSplashOverlay />
  </ThemeProvider>
);
const isCovered = () => screen.queryByLabelText("Korvane") !== null;

test("the splash goes after 4.75 s even if the end of its animation is never reported, and comes only once", () => {
  const { unmount } = render(app);
  expect(isCovered()).toBe(true);
  expect(screen.getByText("Home")).toBeTruthy();
  act(() => jest.advanceTimersByTime(4750));
  expect(isCovered()).toBe(false);
  unmount();
  render(app);
  expect(isCovered()).toBe(false);

  const ended = jest.fn();
  render(
    <ThemeProvider>
      <SplashView onAnimationEnd={ended} />
    </ThemeProvider>,
  );
  expect(ended).toHaveBeenCalledTimes(1);
});

test("with less motion the splash holds nobody up", () => {
  jest.mocked(useReducedMotion).mockReturnValue(true);
  render(app);
  expect(isCovered()).toBe(false);
  expect(mockPlayed).toBe(true);
});

test("the grin lies still at rest, and stretches about its end", () => {
  expect(grinStrokePath(0)).toBe(markPath(MARK_GRIN_POINTS));
  const ys = grinStrokePath(1)
    .match(/[\d.]+ ([\d.]+)/g)
    ?.map((point) => Number(point.split(" ")[1]));
  expect(ys?.at(-1)).toBeCloseTo(56.7);
  expect(ys?.[3]).toBeCloseTo(79.8);
});
