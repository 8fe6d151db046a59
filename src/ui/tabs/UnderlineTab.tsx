import { useEffect } from "react";
import { type LayoutChangeEvent, View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { cn } from "../cn";
import { feedback } from "../feedback";
import { Icon } from "../Icon";
import type { IconName } from "../icon-names";
import { Pressable } from "../Pressable";
import { Text } from "../Text";

export interface Tab<Id extends string = string> {
  id: Id;
  label: string;
  icon?: IconName;
}

const GROWS = { duration: 220 };

/** Grows from its middle when its tab becomes active. */
function Underline({ isActive }: { isActive: boolean }) {
  const progress = useSharedValue(isActive ? 1 : 0);
  useEffect(() => {
    progress.set(withTiming(isActive ? 1 : 0, GROWS));
  }, [progress, isActive]);
  const style = useAnimatedStyle(() => ({
    opacity: progress.get(),
    transform: [{ scaleX: 0.3 + 0.7 * progress.get() }],
  }));
  return (
    <Animated.View pointerEvents="none" className="absolute inset-x-12 bottom-0 h-3" style={style}>
      <View className="h-3 rounded-full bg-brand" />
    </Animated.View>
  );
}

interface UnderlineTabProps {
  tab: Tab;
  isActive: boolean;
  onPress: () => void;
  onLayout: (event: LayoutChangeEvent) => void;
}

export function UnderlineTab({ tab: { label, icon }, isActive, onPress, onLayout }: UnderlineTabProps) {
  const press = () => {
    if (isActive) return;
    feedback("select");
    onPress();
  };
  return (
    <Pressable
      pressScale="none"
      accessibilityRole="tab"
      accessibilityState={{ selected: isActive }}
      accessibilityLabel={label}
      onPress={press}
      onLayout={onLayout}
      className="min-h-48 flex-row items-center justify-center gap-6 px-12"
    >
      {icon ? <Icon n={icon} s={18} className={isActive ? "text-brand-text" : "text-ink-2"} /> : null}
      <Text
        numberOfLines={1}
        tone={isActive ? "primary" : "secondary"}
        className={cn("text-15", isActive ? "font-bold" : "font-medium")}
      >
        {label}
      </Text>
      <Underline isActive={isActive} />
    </Pressable>
  );
}
