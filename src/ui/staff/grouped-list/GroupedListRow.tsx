import type { ReactNode } from "react";
import { View } from "react-native";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { cn } from "../../cn";
import { useHasLargeFont } from "../../font-scaling";
import { Icon } from "../../Icon";
import { Pressable } from "../../Pressable";
import { Text } from "../../Text";
import { textOf } from "../../text-of";
import { useIsStaffSurface } from "../../theme/StaffSurface";
import type { SwipeAction } from "./SwipeActionButtons";
import { SwipeActionsRow } from "./SwipeActionsRow";

export interface GroupedListRowProps {
  leading?: ReactNode;
  title?: ReactNode;
  /** The name in the title, where that is more than a text. */
  about?: string | null;
  subtitle?: ReactNode;
  subtitleTone?: "secondary" | "error" | "brand";
  /** Shown below the subtitle. */
  detail?: ReactNode;
  trailing?: ReactNode;
  showChevron?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
  swipeActions?: readonly SwipeAction[] | null;
  selected?: boolean;
  accessibilityLabel?: string;
}

const LONG_PRESS_MS = 350;

const SUBTITLE_TONES = {
  secondary: { staff: "text-m-muted", client: "text-ink-secondary" },
  error: { staff: "text-notice-error-ink", client: "text-notice-error-ink" },
  brand: { staff: "text-on-tonal", client: "text-on-tonal" },
};
const OTHER_TONE = { staff: "text-ink-secondary", client: "text-ink-secondary" };

interface SlotTextProps {
  lines: number;
  className: string;
  children: ReactNode;
}

/** Keeps names in another script at the start of the row. */
const TO_START = { textAlign: ALIGN_TO_START };

/** Styles texts and numbers; anything else is rendered as it is. */
function SlotText({ lines, className, children }: SlotTextProps) {
  // On phones even an empty text takes up a line.
  if (children === "") return null;
  if (typeof children !== "string" && typeof children !== "number") return children;
  return (
    <Text numberOfLines={lines} className={className} style={TO_START}>
      {String(children)}
    </Text>
  );
}

const isGiven = (content: ReactNode) => content !== undefined && content !== null && content !== false;

export function GroupedListRow({
  leading,
  title,
  about = textOf(title),
  subtitle,
  subtitleTone = "secondary",
  detail,
  trailing,
  showChevron = false,
  onPress,
  onLongPress,
  swipeActions,
  selected = false,
  accessibilityLabel,
}: GroupedListRowProps) {
  const surface = useIsStaffSurface() ? "staff" : "client";
  // Beside it, words and figures would break.
  const isTrailingBelow = useHasLargeFont();
  const subtitleColor = (SUBTITLE_TONES[subtitleTone] ?? OTHER_TONE)[surface];
  const layout = cn("min-h-56 min-w-0 flex-row items-center gap-10 px-14 py-12", selected && "bg-m-selected");
  const end = (
    <SlotText lines={1} className="text-14 text-m-text">
      {trailing}
    </SlotText>
  );
  const content = (
    <>
      {isGiven(leading) ? <View className="min-w-34 items-center justify-center">{leading}</View> : null}
      <View className="min-w-0 flex-1 gap-2">
        <SlotText lines={1} className="font-semibold text-15 text-m-text">
          {title}
        </SlotText>
        <SlotText lines={2} className={cn("text-13", subtitleColor)}>
          {subtitle}
        </SlotText>
        {isGiven(detail) ? <View className="pt-4">{detail}</View> : null}
        {isTrailingBelow && isGiven(trailing) ? <View className="flex-row pt-4">{end}</View> : null}
      </View>
      {!isTrailingBelow && isGiven(trailing) ? (
        // A text is narrower, to leave room for the title.
        <View
          className={cn(
            "shrink-0 flex-row justify-end",
            typeof trailing === "string" ? "max-w-[42%]" : "max-w-[55%]",
          )}
        >
          {end}
        </View>
      ) : null}
      {showChevron ? <Icon n="ph-caret-right" s={16} className="text-chevron" mirrorInRtl /> : null}
    </>
  );
  return (
    <SwipeActionsRow about={about} swipeActions={swipeActions}>
      {onPress || onLongPress ? (
        <Pressable
          feedback="native"
          accessibilityLabel={accessibilityLabel}
          accessibilityState={{ selected }}
          delayLongPress={LONG_PRESS_MS}
          onPress={onPress}
          onLongPress={onLongPress}
          // The row fills its card, so it doesn't shrink when pressed, and its focus outline is inside, where the card
          // doesn't clip it.
          className={cn(layout, "-outline-offset-2 active:scale-100")}
        >
          {content}
        </Pressable>
      ) : (
        <View className={cn(layout, "-outline-offset-2")}>{content}</View>
      )}
    </SwipeActionsRow>
  );
}
