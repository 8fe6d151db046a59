import type { ReactNode } from "react";
import { View } from "react-native";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { cn } from "../../cn";
import { useHasLargeFont } from "../../font-scaling";
import { Icon } from "../../Icon";
import { firstLettersOf } from "../../initials";
import { Pressable } from "../../Pressable";
import { RowName } from "../../row-name";
import { Text } from "../../Text";

export interface BoardRowProps {
  leading?: ReactNode;
  title: string;
  subtitle?: ReactNode;
  meta?: string | number | null;
  /** Buttons here don't trigger `onPress`. */
  trailing?: ReactNode;
  onPress?: () => void;
  isFirst?: boolean;
}

export const BoardList = ({ children }: { children?: ReactNode }) => <View className="py-6">{children}</View>;

/** A note below a board. */
export const BoardNote = ({ children }: { children: string }) => (
  <Text className="text-12 text-m-muted" style={{ lineHeight: 18 }}>
    {children}
  </Text>
);

/** A person's initials, where there is no room for a picture. */
export const InitialsBadge = ({ name, size = 28 }: { name?: string | null; size?: number }) => (
  <View
    className="items-center justify-center rounded-full bg-m-action"
    style={{ width: size, height: size }}
  >
    <Text
      tone="inherit"
      allowFontScaling={false}
      className="font-bold text-12 text-staff-moss dark:text-brand-text"
    >
      {firstLettersOf(name) || "?"}
    </Text>
  </View>
);

export function BoardRow({
  leading,
  title,
  subtitle,
  meta,
  trailing,
  onPress,
  isFirst = false,
}: BoardRowProps) {
  const isLarge = useHasLargeFont();
  const isTrailingBelow = isLarge && !onPress;
  const note =
    typeof meta === "string" || typeof meta === "number" ? (
      <Text numberOfLines={1} className="text-13 text-m-muted">
        {meta}
      </Text>
    ) : null;
  const buttons = trailing ? <RowName value={title}>{trailing}</RowName> : null;
  const line = !isFirst && "border-border border-t";
  const look = "min-h-56 min-w-0 flex-1 flex-row items-center gap-12 py-8 ps-16";
  const content = (
    <>
      {leading}
      <View className="min-w-0 flex-1 gap-2">
        <Text numberOfLines={1} className="font-semibold text-15" style={{ textAlign: ALIGN_TO_START }}>
          {title}
        </Text>
        {subtitle}
        {isLarge ? note : null}
        {isTrailingBelow && buttons ? <View className="flex-row">{buttons}</View> : null}
      </View>
      {note && !isLarge ? (
        // Limited, so that a long text leaves room for the title.
        <View className="max-w-[45%] shrink">{note}</View>
      ) : null}
    </>
  );
  if (!onPress)
    return (
      <View className={cn("flex-row items-center gap-12 pe-16", line)}>
        <View className={look}>{content}</View>
        {isTrailingBelow ? null : buttons}
      </View>
    );
  // The buttons are beside the pressable part, because screen readers can't tell nested buttons apart.
  return (
    <View className={cn("flex-row items-center", line)}>
      <Pressable
        pressScale="none"
        onPress={onPress}
        className={cn(look, "-outline-offset-2 pe-12 active:bg-m-action")}
      >
        {content}
      </Pressable>
      {buttons}
      <Pressable
        pressScale="none"
        accessible={false}
        onPress={onPress}
        className="min-h-56 justify-center ps-4 pe-16"
      >
        <Icon n="ph-caret-right" s={16} className="text-m-muted" mirrorInRtl />
      </Pressable>
    </View>
  );
}
