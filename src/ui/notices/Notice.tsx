import type { ReactNode } from "react";
import { type StyleProp, type TextStyle, View, type ViewStyle } from "react-native";
import { useActiveLocale } from "@/i18n/provider";
import { PressWithinGestures } from "@/platform/touch/press-within-gestures";
import { cn } from "../cn";
import { useFontScaledSize, useHasLargeFont } from "../font-scaling";
import { Pressable } from "../Pressable";
import { Text } from "../Text";
import { textStyleFor } from "../theme/type-scale";
import { usePointerEventsOnceSeen } from "../use-pointer-events-once-seen";
import { useCountsAsShown } from "./shown-notices";

/** The height of a header's row: two lines fit in. */
export const NOTICE_HEIGHT = 56;

interface NoticeProps {
  icon: ReactNode;
  message: string;
  description?: string;
  action?: ReactNode;
  /** Grows downwards instead of truncating the text. */
  isWhole: boolean;
  ink: string;
  style?: StyleProp<ViewStyle>;
  messageStyle?: StyleProp<TextStyle>;
  descriptionStyle?: StyleProp<TextStyle>;
  onDismiss: () => void;
}

const SEPARATOR = " · ";

interface DescriptionProps {
  isWhole: boolean;
  style: StyleProp<TextStyle>;
  children: string;
}

/**
 * A text such as "Egg · 155 kcal · 100 g". Unless it is shown whole, it has one line: what doesn't fit there wraps to a
 * second one, which is hidden, since half of a number would be a wrong one.
 */
function Description({ isWhole, style, children }: DescriptionProps) {
  const language = useActiveLocale();
  const { lineHeight } = textStyleFor({ language, role: "body-sm", children });
  const height = useFontScaledSize(lineHeight, lineHeight);
  const line = { variant: "body-sm", tone: "inherit", style } as const;
  if (isWhole) return <Text {...line}>{children}</Text>;
  return (
    <View className="flex-row flex-wrap overflow-hidden" style={{ height }}>
      {children.split(SEPARATOR).map((part, index) => (
        <Text key={part} {...line} numberOfLines={1}>
          {index > 0 ? `\u00a0· ${part}` : part}
        </Text>
      ))}
    </View>
  );
}

/** A notice. A tap beside its action button dismisses it, and doesn't reach what is beneath. */
export function Notice({
  icon,
  message,
  description,
  action,
  isWhole,
  ink,
  style,
  messageStyle,
  descriptionStyle,
  onDismiss,
}: NoticeProps) {
  const areLettersLarge = useHasLargeFont();
  const growsDown = isWhole || areLettersLarge;
  // A long button moves below the text, instead of leaving it a few letters a line.
  const wraps = growsDown && Boolean(action);
  useCountsAsShown();
  const linesUpTo = (count: number) => (growsDown ? undefined : count);
  return (
    <View testID="notice" style={[{ minHeight: NOTICE_HEIGHT }, style]}>
      <View
        pointerEvents={usePointerEventsOnceSeen()}
        className={cn("grow flex-row", wraps && "flex-wrap content-stretch")}
      >
        <PressWithinGestures onPress={onDismiss}>
          <Pressable
            accessible={false}
            pressScale="none"
            onPress={onDismiss}
            className={cn(
              "flex-row items-center gap-8 ps-12",
              wraps ? "grow pe-12" : "min-w-0 flex-1",
              wraps && (areLettersLarge ? "basis-full" : "basis-[64%]"),
              growsDown ? "py-7" : "py-3",
            )}
          >
            {icon}
            <View className="min-w-0 flex-1">
              <Text
                variant="body-sm"
                tone="inherit"
                numberOfLines={linesUpTo(description ? 1 : 2)}
                adjustsFontSizeToFit={!growsDown && Boolean(description)}
                className="font-semibold"
                style={[{ color: ink }, messageStyle]}
              >
                {message}
              </Text>
              {description ? (
                <Description isWhole={growsDown} style={[{ color: ink }, descriptionStyle]}>
                  {description}
                </Description>
              ) : null}
            </View>
          </Pressable>
        </PressWithinGestures>
        {wraps ? (
          <View className="ms-auto min-h-48 flex-row">{action}</View>
        ) : (
          (action ?? <View className="w-12" />)
        )}
      </View>
    </View>
  );
}
