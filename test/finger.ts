// Simulates which gesture or scroller wins a touch on Android. Each rule names the source file that it follows, of
// react-native-gesture-handler where no other package is named.
import { screen } from "@testing-library/react-native";
import { GestureDetector, type PanGesture } from "react-native-gesture-handler";
import type { ReactTestInstance } from "react-test-renderer";

/** The distance after which Android takes a touch for a drag (`scaledTouchSlop`). */
const SLOP = 8;

/** Where a finger is, in dp from where it touched the screen. */
type Point = readonly [x: number, y: number];
type Answer = "starts" | "fails" | "waits";

interface Mover {
  kind: "pan" | "scroller" | "scroller of the sheet";
  /** What it moves: a scroller, or what stands around a drag. */
  element: ReactTestInstance;
  ways: readonly ("x" | "y")[];
  ask: (point: Point) => Answer;
}

/** `PanGestureHandler.kt`: `shouldFail`, then `shouldActivate`. A gesture with offsets has no default for `minDist`. */
function askPan({ config }: PanGesture, [x, y]: Point): Answer {
  const { failOffsetXStart = -Infinity, failOffsetXEnd = Infinity } = config;
  const { failOffsetYStart = -Infinity, failOffsetYEnd = Infinity } = config;
  const { activeOffsetXStart = -Infinity, activeOffsetXEnd = Infinity } = config;
  const { activeOffsetYStart = -Infinity, activeOffsetYEnd = Infinity } = config;
  const { minDist = Object.keys(config).some((name) => name.includes("Offset")) ? Infinity : SLOP } = config;
  const distance = Math.hypot(x, y);
  if (config.activateAfterLongPress && distance > SLOP) return "fails";
  if (x < failOffsetXStart || x > failOffsetXEnd || y < failOffsetYStart || y > failOffsetYEnd)
    return "fails";
  if (x < activeOffsetXStart || x > activeOffsetXEnd) return "starts";
  if (y < activeOffsetYStart || y > activeOffsetYEnd) return "starts";
  return distance >= minDist ? "starts" : "waits";
}

function waysOfPan({ config }: PanGesture): Mover["ways"] {
  // After a long press the gesture has started before the finger moves.
  if (config.activateAfterLongPress) return [];
  if (config.activeOffsetXStart !== undefined) return ["x"];
  return config.activeOffsetYStart !== undefined ? ["y"] : ["x", "y"];
}

/** `onInterceptTouchEvent` in react-native's `ReactScrollView.java` and `ReactHorizontalScrollView.java`. */
const askScroller = ({ props }: ReactTestInstance, [x, y]: Point): Answer =>
  Math.abs(props.horizontal ? x : y) > SLOP ? "starts" : "waits";

const isNative = ({ type }: ReactTestInstance, name: string) => (type as unknown) === name;
const isScroller = (view: ReactTestInstance) =>
  isNative(view, "RCTScrollView") && view.props.scrollEnabled !== false;

/**
 * The gestures and scrollers that compete for a touch on a view, from the inside out (`extractGestureHandlers` in
 * `GestureHandlerOrchestrator.kt`).
 */
function moversAt(touched: ReactTestInstance): Mover[] {
  const movers: Mover[] = [];
  let view = touched;
  // A `Modal` is a window of its own, whose touches don't reach the gestures around it (`RNGestureHandlerRootView.kt`).
  for (let at: ReactTestInstance | null = touched; at && !isNative(at, "Modal"); at = at.parent) {
    const element = at;
    if (typeof at.type === "string") view = at;
    if (isScroller(at)) {
      const ways = [at.props.horizontal ? "x" : "y"] as const;
      movers.push({ kind: "scroller", element, ways, ask: (point) => askScroller(element, point) });
    }
    if (at.type !== GestureDetector) continue;
    for (const gesture of at.props.gesture.toGestureArray()) {
      const inner = movers.at(-1);
      if (gesture.handlerName === "PanGestureHandler" && gesture.config.enabled !== false) {
        movers.push({
          kind: "pan",
          element,
          ways: waysOfPan(gesture),
          ask: (point) => askPan(gesture, point),
        });
      } else if (gesture.handlerName === "NativeViewGestureHandler" && inner?.element === view) {
        // A native gesture is attached to the first native view below it. A scroller there can win the touch, a wrapper
        // around one never does (`tryIntercept` in `NativeViewGestureHandler.kt`).
        inner.kind = "scroller of the sheet";
      }
    }
  }
  return movers;
}

function whoStarts(movers: readonly Mover[], path: readonly Point[]): Mover | undefined {
  // Gestures get each event before the views do (`dispatchTouchEvent` in `RNGestureHandlerRootView.kt`).
  const asked = new Set([
    ...movers.filter(({ kind }) => kind !== "scroller"),
    ...movers.filter(({ kind }) => kind === "scroller"),
  ]);
  for (const point of path) {
    for (const mover of asked) {
      const answer = mover.ask(point);
      if (answer === "fails") asked.delete(mover);
      if (answer !== "starts") continue;
      if (mover.kind !== "scroller of the sheet") return mover;
      // Of two such scrollers the outer one takes over (`shouldRecognizeSimultaneously` in `NativeViewGestureHandler.kt`).
      return movers.findLast(({ kind, ask }) => kind === mover.kind && ask(point) === "starts");
    }
  }
}

/** The kind of gesture or scroller that wins a touch on an element, moved along this path. */
export const movedBy = (path: readonly Point[], touched: ReactTestInstance) =>
  whoStarts(moversAt(touched), path)?.kind;

const STEPS = {
  slowly: Array.from({ length: 60 }, (_, step) => step + 1),
  // The first event that the app gets is already far away.
  "as a flick": [30, 60, 90],
};

const LAID_AROUND = /^(Component|GestureDetector|Wrap|View|ScrollViewMock|Animated.*|.*Provider.*)$/;

/** Describes where an element is, by the names of the components around it. */
function placeOf(element: ReactTestInstance): string {
  const names = new Set<string>();
  for (let at: ReactTestInstance | null = element; at && names.size < 5; at = at.parent) {
    const { name = "" } = at.type as { name?: string };
    if (/^[A-Z]/.test(name) && !LAID_AROUND.test(name)) names.add(name);
  }
  return [...names].join(" in ");
}

const isSheet = ({ type, props }: ReactTestInstance) =>
  type === GestureDetector && props.gesture.config?.testId === "sheet drag";

/** Each gesture and scroller in an open sheet has to win a touch in its direction, or move with the sheet. */
export function checkOpenSheets() {
  const faults = new Set<string>();
  for (const sheet of screen.UNSAFE_root.findAll(isSheet, { deep: false })) {
    for (const element of sheet.findAll((part) => isScroller(part) || part.type === GestureDetector)) {
      const movers = moversAt(element.find(({ type }) => typeof type === "string"));
      for (const mover of movers.filter((other) => other.element === element)) {
        for (const way of mover.ways) {
          for (const [manner, steps] of Object.entries(STEPS)) {
            const started = whoStarts(
              movers,
              steps.map((step) => (way === "x" ? [step, 0] : [0, step])),
            );
            const movesAlong = mover.kind === "scroller of the sheet" && started?.element === sheet;
            if (started === mover || movesAlong) continue;
            const moved =
              started?.element === sheet ? "the sheet" : started ? placeOf(started.element) : "nothing";
            faults.add(`${placeOf(element)}\n  a finger that moves ${manner} along ${way} moves ${moved}`);
          }
        }
      }
    }
  }
  if (faults.size > 0) throw new Error(`This can't be moved in a sheet:\n${[...faults].join("\n")}`);
}
