import type { ReactNode } from "react";
import type { StyleProp, ViewStyle } from "react-native";
import { cn, defaultRadius } from "./cn";
import { Icon, type IconProps } from "./Icon";
import { Pressable, type PressableProps } from "./Pressable";
import { useSpokenRowName } from "./row-name";

export interface IconButtonProps
  extends Omit<PressableProps, "children" | "style" | "pressScale" | "feedback">,
    Pick<IconProps, "n" | "glyph" | "filled" | "mirrorInRtl"> {
  /** The icon's size. */
  s?: number;
  /** Width and height of the button. */
  size?: number;
  /** Has no neighbours: the touch area extends sideways, too. */
  isAlone?: boolean;
  iconClassName?: string;
  style?: StyleProp<ViewStyle>;
  /** Drawn in place of the icon. */
  children?: ReactNode;
}

/** Android's minimum for a touch target. */
const THUMB = 48;

function reachFor(size: number, isAlone: boolean): PressableProps["hitSlop"] {
  const reach = Math.max(0, (THUMB - size) / 2);
  return isAlone ? { top: reach, bottom: reach, left: reach, right: reach } : reach;
}

/** A round button that shows nothing but an icon: give it an accessibility label. */
export function IconButton({
  n,
  glyph,
  filled,
  mirrorInRtl,
  s = 20,
  size = 40,
  iconClassName = "text-m-muted",
  isAlone = false,
  hitSlop = reachFor(size, isAlone),
  className,
  style,
  accessibilityLabel,
  accessibilityValue,
  children,
  ...rest
}: IconButtonProps) {
  const about = useSpokenRowName(accessibilityLabel);
  return (
    <Pressable
      {...rest}
      accessibilityLabel={accessibilityLabel}
      accessibilityValue={accessibilityValue ?? about}
      pressScale="none"
      hitSlop={hitSlop}
      className={cn(
        "items-center justify-center active:bg-m-action",
        defaultRadius("rounded-full", className),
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
