import type { ReactNode } from "react";
import type { StyleProp, ViewStyle } from "react-native";
import { cn, ownRadius } from "./cn";
import { Icon, type IconProps } from "./Icon";
import { Pressable, type PressableProps } from "./Pressable";
import { useRowAbout } from "./row-about";

export interface IconButtonProps
  extends Omit<PressableProps, "children" | "style" | "pressScale" | "feedback">,
    Pick<IconProps, "n" | "glyph" | "filled" | "mirrorInRtl"> {
  /** The icon's size. */
  s?: number;
  /** Width and height of the button. */
  size?: number;
  iconClassName?: string;
  style?: StyleProp<ViewStyle>;
  /** Drawn in place of the icon. */
  children?: ReactNode;
}

/** What Android asks for. */
const TOUCH_HEIGHT = 48;

/** A round button that shows nothing but an icon: give it an accessibility label. */
export function IconButton({
  n,
  glyph,
  filled,
  mirrorInRtl,
  s = 20,
  size = 40,
  iconClassName = "text-m-muted",
  hitSlop = Math.max(0, (TOUCH_HEIGHT - size) / 2),
  className,
  style,
  accessibilityLabel,
  accessibilityValue,
  children,
  ...rest
}: IconButtonProps) {
  const about = useRowAbout(accessibilityLabel);
  return (
    <Pressable
      {...rest}
      accessibilityLabel={accessibilityLabel}
      accessibilityValue={accessibilityValue ?? about}
      pressScale="none"
      hitSlop={hitSlop}
      className={cn(
        "items-center justify-center active:bg-m-action",
        ownRadius("rounded-full", className),
        className,
      )}
      style={[{ width: size, height: size }, style]}
    >
      {children ?? (
        <Icon n={n} glyph={glyph} s={s} filled={filled} mirrorInRtl={mirrorInRtl} className={iconClassName} />
      )}
    </Pressable>
  );
}
