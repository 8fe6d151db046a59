import { Gesture } from "react-native-gesture-handler";
import { makeMutable, withTiming } from "react-native-reanimated";

export const MAX_SCALE = 4;
const DOUBLE_TAP_SCALE = 2;

/** Limits an offset, so that no edge of the picture moves into its frame. */
function withinFrame(offset: number, side: number, scale: number): number {
  "worklet";
  const limit = (side * (scale - 1)) / 2;
  return Math.max(-limit, Math.min(limit, offset));
}

/** The gestures of a picture: pinch, pan and double tap. All of it runs on the UI thread. */
export function createZoomPan() {
  const frame = makeMutable({ width: 0, height: 0 });
  const [scale, x, y] = [makeMutable(1), makeMutable(0), makeMutable(0)];
  // The state after the last gesture, from which the next one continues.
  const [savedScale, savedX, savedY] = [makeMutable(1), makeMutable(0), makeMutable(0)];
  // Two quick drags would otherwise count as a double tap.
  const wasMoved = makeMutable(false);

  const pinch = Gesture.Pinch()
    .onStart(() => wasMoved.set(true))
    .onUpdate((event) => {
      scale.set(Math.max(1, Math.min(MAX_SCALE, savedScale.get() * event.scale)));
    })
    .onEnd(() => {
      const { width, height } = frame.get();
      savedScale.set(scale.get());
      savedX.set(withinFrame(x.get(), width, scale.get()));
      savedY.set(withinFrame(y.get(), height, scale.get()));
      x.set(withTiming(savedX.get()));
      y.set(withTiming(savedY.get()));
    });

  const pan = Gesture.Pan()
    .minPointers(1)
    .onStart(() => wasMoved.set(true))
    .onUpdate(({ translationX, translationY }) => {
      if (scale.get() <= 1) return;
      const { width, height } = frame.get();
      x.set(withinFrame(savedX.get() + translationX, width, scale.get()));
      y.set(withinFrame(savedY.get() + translationY, height, scale.get()));
    })
    .onEnd(() => {
      savedX.set(x.get());
      savedY.set(y.get());
    });

  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .onBegin(() => wasMoved.set(false))
    .onEnd(() => {
      if (wasMoved.get()) return;
      const target = scale.get() > 1 ? 1 : DOUBLE_TAP_SCALE;
      savedScale.set(target);
      savedX.set(0);
      savedY.set(0);
      scale.set(withTiming(target));
      x.set(withTiming(0));
      y.set(withTiming(0));
    });

  return { frame, scale, x, y, gesture: Gesture.Simultaneous(pinch, pan, doubleTap) };
}
