import Animated, { ReduceMotion, ZoomIn } from "react-native-reanimated";
import { AppImage } from "@/ui/images/AppImage";

interface RingIconProps {
  src: string;
  size: number;
  left: number;
  top: number;
  delay: number;
}

/** The icon at the start of a ring, which identifies it. */
export function RingIcon({ src, size, left, top, delay }: RingIconProps) {
  return (
    <Animated.View
      pointerEvents="none"
      entering={ZoomIn.delay(delay).springify().damping(11).stiffness(190).reduceMotion(ReduceMotion.Never)}
      style={{ position: "absolute", left, top, width: size, height: size }}
    >
      <AppImage src={src} width={size} height={size} contentFit="contain" />
    </Animated.View>
  );
}
