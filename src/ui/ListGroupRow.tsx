import type { ReactNode } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { cn } from "./cn";
import { Pressable, type PressableProps } from "./Pressable";
import { rippleFor } from "./ripple";
import { useIsDark } from "./theme/ThemeProvider";

export interface ListGroupRowProps
  extends Pick<PressableProps, "onPress" | "disabled" | "accessibilityLabel" | "accessibilityState"> {
  className?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export function ListGroupRow({ onPress, className, style, children, ...rest }: ListGroupRowProps) {
  const isDark = useIsDark();
  const layout = cn("min-w-0 flex-row items-center px-16", className);
  return onPress ? (
    <Pressable
      {...rest}
      pressScale="none"
      android_ripple={rippleFor(isDark)}
      onPress={onPress}
      className={layout}
      style={style}
    >
      {children}
    </Pressable>
  ) : (
    <View className={layout} style={style}>
      {children}
    </View>
  );
}
