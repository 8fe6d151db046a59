import { useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { GestureDetector } from "react-native-gesture-handler";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import { cn } from "../cn";
import { AppImage } from "./AppImage";
import { createZoomPan } from "./zoom-pan";

export interface ZoomPanImageProps {
  src: string;
  /** A placeholder beneath, visible until `src` has loaded. */
  stillSrc?: string | null;
  accessibilityLabel: string;
  className?: string;
  style?: StyleProp<ViewStyle>;
}

const FILL = { width: "100%", height: "100%" } as const;

/** A picture with pinch zoom up to four times, panning, and a double tap that zooms in or resets. */
export function ZoomPanImage({ src, stillSrc, accessibilityLabel, className, style }: ZoomPanImageProps) {
  const [{ frame, scale, x, y, gesture }] = useState(createZoomPan);
  const place = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: scale.get() }],
  }));
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={accessibilityLabel}
      className={cn("overflow-hidden", className)}
      style={style}
      onLayout={({ nativeEvent: { layout } }) => frame.set({ width: layout.width, height: layout.height })}
    >
      <GestureDetector gesture={gesture} touchAction="none">
        <Animated.View style={[FILL, place]}>
          {[...new Set([stillSrc, src])].map((picture) =>
            picture ? (
              <View key={picture} className="absolute inset-0">
                <AppImage src={picture} fill contentFit="contain" />
              </View>
            ) : null,
          )}
        </Animated.View>
      </GestureDetector>
    </View>
  );
}
