import { useEffect } from "react";
import { View } from "react-native";
import Animated, {
  Easing,
  Extrapolation,
  interpolate,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { semanticColor } from "@/ui/theme/tokens";
import { BubbleIcon } from "./BubbleIcon";
import { COLUMN_WIDTH, flightOf, type RadialSlot, SUNK } from "./radial-layout";
import type { FabMenuItem } from "./use-fab-menu-items";

/** The middle of the round button, out of which the bubbles rise. */
export interface MenuAnchor {
  /** From the left edge of the window. */
  centerX: number;
  /** From the lower edge of the screen. */
  centerBottom: number;
}

export const CLOSE_MS = 170;
export const CLOSE_STAGGER_MS = 22;
const OPEN_STAGGER_MS = 40;
const IDLE_AFTER_MS = 320;

// Animated even with reduced motion: otherwise nobody would see where the bubbles come from.
const ALWAYS = ReduceMotion.Never;
const OUT = { damping: 15, stiffness: 210, mass: 0.8 };
const BACK = { duration: CLOSE_MS, easing: Easing.in(Easing.quad) };
const PRESS = { duration: 90, reduceMotion: ALWAYS };
const RELEASE = { damping: 10, stiffness: 300, reduceMotion: ALWAYS };

interface MenuBubbleProps {
  item: FabMenuItem;
  slot: RadialSlot;
  index: number;
  itemCount: number;
  isOpen: boolean;
  anchor: MenuAnchor;
  onPress: () => void;
}

export function MenuBubble({ item, slot, index, itemCount, isOpen, anchor, onPress }: MenuBubbleProps) {
  const { label, toneClassName, isLocked } = item;
  const flight = flightOf(slot, anchor.centerX);
  const progress = useSharedValue(0);
  const pressScale = useSharedValue(1);

  useEffect(() => {
    progress.set(
      isOpen
        ? withDelay(index * OPEN_STAGGER_MS, withSpring(1, OUT), ALWAYS)
        : withDelay((itemCount - 1 - index) * CLOSE_STAGGER_MS, withTiming(0, BACK), ALWAYS),
    );
  }, [isOpen, index, itemCount, progress]);

  const column = useAnimatedStyle(() => {
    const p = progress.get();
    return {
      opacity: interpolate(p, [0, 0.35], [0, 1], Extrapolation.CLAMP),
      transform: [
        { translateX: flight.x * p },
        { translateY: flight.y * p },
        { scale: (0.3 + 0.7 * p) * pressScale.get() },
      ],
    };
  });
  const caption = useAnimatedStyle(() => {
    const shown = interpolate(progress.get(), [0.6, 1], [0, 1], Extrapolation.CLAMP);
    return { opacity: shown, transform: [{ translateY: -4 * (1 - shown) }] };
  });

  return (
    <Animated.View
      style={[
        {
          position: "absolute",
          width: COLUMN_WIDTH,
          left: anchor.centerX - COLUMN_WIDTH / 2,
          bottom: anchor.centerBottom - SUNK,
        },
        column,
      ]}
    >
      <Pressable
        pressScale="none"
        accessibilityRole="menuitem"
        accessibilityLabel={label}
        onPressIn={() => pressScale.set(withTiming(0.9, PRESS))}
        onPressOut={() => pressScale.set(withSpring(1, RELEASE))}
        onPress={onPress}
        className={cn("items-center gap-8", isLocked && "opacity-60")}
      >
        <View className="size-68 items-center justify-center rounded-full border border-border bg-surface">
          <View className={cn("size-46 items-center justify-center rounded-full", toneClassName)}>
            <BubbleIcon
              item={item}
              moves={isOpen && !isLocked}
              startsAfter={IDLE_AFTER_MS + index * OPEN_STAGGER_MS}
            />
          </View>
          {isLocked ? (
            <View className="absolute -end-3 -top-3 size-22 items-center justify-center rounded-full bg-white">
              <Icon n="ph-lock-simple" s={12} color={semanticColor("ink-2")} />
            </View>
          ) : null}
        </View>
        <Animated.View style={caption} aria-hidden className="max-w-104">
          <Text
            tone="inherit"
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.8}
            className="text-center font-semibold text-14 text-white"
          >
            {label}
          </Text>
        </Animated.View>
      </Pressable>
    </Animated.View>
  );
}
