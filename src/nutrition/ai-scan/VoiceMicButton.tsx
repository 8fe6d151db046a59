import { useEffect } from "react";
import { View } from "react-native";
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { withUniwind } from "uniwind";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";

const SIZE = 96;
const ROOM = SIZE * 1.6;
const PULSE = { duration: 1100, easing: Easing.out(Easing.quad) };

const Ring = withUniwind(Animated.View);

interface VoiceMicButtonProps {
  listening: boolean;
  disabled: boolean;
  onPress: () => void;
  label: string;
}

/** A large microphone, with a ring that goes out from it while it listens. */
export function VoiceMicButton({ listening, disabled, onPress, label }: VoiceMicButtonProps) {
  const pulse = useSharedValue(0);
  useEffect(() => {
    pulse.set(listening ? withRepeat(withTiming(1, PULSE), -1) : withTiming(0, { duration: 150 }));
  }, [pulse, listening]);
  const ring = useAnimatedStyle(() => ({
    opacity: 0.45 * (1 - pulse.get()),
    transform: [{ scale: 1 + 0.55 * pulse.get() }],
  }));
  const color = listening ? "bg-danger" : "bg-brand";
  const round = { width: SIZE, height: SIZE };
  return (
    <View className="items-center justify-center" style={{ width: ROOM, height: ROOM }}>
      {listening ? (
        <Ring pointerEvents="none" className={cn("absolute rounded-full", color)} style={[round, ring]} />
      ) : null}
      <Pressable
        pressScale="button"
        disabled={disabled}
        accessibilityLabel={label}
        onPress={onPress}
        className={cn("items-center justify-center rounded-full", color)}
        style={round}
      >
        {listening ? (
          <Icon glyph="StopCircleOutlined" s={44} className="text-m-on-error" />
        ) : (
          <Icon n="ph-microphone" s={44} className="text-on-brand" />
        )}
      </Pressable>
    </View>
  );
}
