import { useEffect } from "react";
import { View } from "react-native";
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from "react-native-reanimated";
import { Icon } from "@/ui/Icon";
import type { MenuItem } from "@/ui/menu/menu-item";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

const FIRST_AFTER_MS = 170;
const STAGGER_MS = 70;
const ENTER = { duration: 280, easing: Easing.bezier(0.22, 1, 0.36, 1) };
const LEAVE = { duration: 120 };

interface DropRowProps {
  item: MenuItem;
  index: number;
  open: boolean;
  isReducedMotion: boolean;
  onChoose: (item: MenuItem) => void;
}

export function DropRow({ item, index, open, isReducedMotion, onChoose }: DropRowProps) {
  const { label, icon, badge } = item;
  const shown = useSharedValue(isReducedMotion ? 1 : 0);
  useEffect(() => {
    if (isReducedMotion) shown.set(open ? 1 : 0);
    else if (open) shown.set(withDelay(FIRST_AFTER_MS + index * STAGGER_MS, withTiming(1, ENTER)));
    else shown.set(withTiming(0, LEAVE));
  }, [open, index, isReducedMotion, shown]);
  const style = useAnimatedStyle(() => {
    const r = shown.get();
    return { opacity: r, transform: [{ translateY: (1 - r) * 12 }, { scale: 0.97 + 0.03 * r }] };
  });

  return (
    <Animated.View style={style}>
      <Pressable
        pressScale="card"
        accessibilityRole="menuitem"
        accessibilityLabel={badge ? `${label}, ${badge}` : label}
        onPress={() => onChoose(item)}
        className="mx-6 min-h-52 flex-row items-center gap-14 rounded-14 px-10 active:bg-m-action"
      >
        <View className="size-36 items-center justify-center rounded-full bg-m-primary/10">
          {icon ? <Icon n={icon} s={18} className="text-brand-text" /> : null}
        </View>
        <Text className="flex-1 font-medium text-16">{label}</Text>
        {badge ? (
          <View className="min-w-22 items-center rounded-full bg-m-primary px-7 py-2">
            <Text className="font-bold text-12 text-m-on-primary">{badge}</Text>
          </View>
        ) : null}
        <Icon n="ph-caret-right" s={16} className="text-m-muted" mirrorInRtl />
      </Pressable>
    </Animated.View>
  );
}
