import { useEffect } from "react";
import { type DimensionValue, View } from "react-native";
import Animated, {
  cancelAnimation,
  Easing,
  FadeInDown,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { AppImage } from "@/ui/images/AppImage";

interface PropPosition {
  start?: DimensionValue;
  end?: DimensionValue;
  top?: DimensionValue;
  bottom?: DimensionValue;
  /** In degrees. */
  tilt: number;
}

export const PROP_POSITIONS: readonly [PropPosition, PropPosition, PropPosition] = [
  { end: "4%", top: "4%", tilt: 12 },
  { start: "4%", top: "16%", tilt: -10 },
  { start: "9%", bottom: "22%", tilt: 6 },
];

const PADDING = 22;
const LIFT = 3;

interface DriftingPropProps {
  source: string;
  /** The size of the picture; its tile is larger. */
  size: number;
  position: PropPosition;
  index: number;
}

/** A picture on a tile that floats up and down beside the mascot. */
export function DriftingProp({ source, size, position: { tilt, ...place }, index }: DriftingPropProps) {
  const drift = useSharedValue(0);
  useEffect(() => {
    const sway = withTiming(1, { duration: 3500 + 650 * index, easing: Easing.inOut(Easing.ease) });
    drift.set(withDelay(800 * index, withRepeat(sway, -1, true)));
    return () => cancelAnimation(drift);
  }, [drift, index]);
  const lifted = useAnimatedStyle(() => ({ transform: [{ translateY: -LIFT * drift.get() }] }));

  const side = size + PADDING;
  return (
    <Animated.View
      entering={FadeInDown.duration(600).delay(160 + 90 * index)}
      style={[{ position: "absolute" }, place]}
    >
      <Animated.View style={lifted}>
        <View
          className="items-center justify-center bg-surface"
          style={{
            width: side,
            height: side,
            borderRadius: side * 0.28,
            transform: [{ rotate: `${tilt}deg` }],
          }}
        >
          <AppImage src={source} width={size} contentFit="contain" />
        </View>
      </Animated.View>
    </Animated.View>
  );
}
