import { render } from "@testing-library/react-native";
import { View } from "react-native";
import {
  GestureDetector,
  type PanGesture,
  type PinchGesture,
  type TapGesture,
} from "react-native-gesture-handler";
import { fireGestureHandler } from "react-native-gesture-handler/jest-utils";
import { createZoomPan } from "./zoom-pan";

jest.useFakeTimers();

/** A picture in a frame of 300 × 400, and the fingers on it. */
function zoomed() {
  const { frame, x, y, scale, gesture } = createZoomPan();
  frame.set({ width: 300, height: 400 });
  render(
    <GestureDetector gesture={gesture}>
      <View />
    </GestureDetector>,
  );
  const [pinching, panning, tapping] = gesture.toGestureArray() as [PinchGesture, PanGesture, TapGesture];
  return {
    /** Where the picture comes to rest. */
    place: () => {
      jest.advanceTimersByTime(1000);
      return [x.get(), y.get(), scale.get()];
    },
    pinch: (factor: number) => fireGestureHandler<PinchGesture>(pinching, [{ scale: 1 }, { scale: factor }]),
    drag: (translationX: number, translationY: number) =>
      fireGestureHandler<PanGesture>(panning, [
        { translationX: 0, translationY: 0 },
        { translationX, translationY },
      ]),
    tapTwice: () => fireGestureHandler<TapGesture>(tapping, [{ x: 10, y: 10 }]),
  };
}

test("two fingers enlarge up to four times and never shrink below the frame", () => {
  const { pinch, place } = zoomed();
  pinch(0.5);
  expect(place()).toEqual([0, 0, 1]);
  pinch(3);
  pinch(3);
  expect(place()).toEqual([0, 0, 4]);
});

test("an enlarged picture moves as far as its edges, and back to them when it gets smaller", () => {
  const { pinch, drag, place } = zoomed();
  drag(80, 80);
  expect(place()).toEqual([0, 0, 1]);
  pinch(2);
  drag(900, -900);
  expect(place()).toEqual([150, -200, 2]);
  pinch(0.75);
  expect(place()).toEqual([75, -100, 1.5]);
});

test("a double tap enlarges, and resets whatever is enlarged", () => {
  const { pinch, drag, tapTwice, place } = zoomed();
  tapTwice();
  expect(place()).toEqual([0, 0, 2]);
  pinch(2);
  drag(50, 0);
  tapTwice();
  expect(place()).toEqual([0, 0, 1]);
});
