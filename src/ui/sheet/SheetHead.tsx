import { type ReactNode, useEffect, useState } from "react";
import { type LayoutChangeEvent, View } from "react-native";
import { cn } from "../cn";
import { useLeave, useUnsaved } from "../leaving/leave-guard";
import { useNoticeInsets } from "../notices/notice-insets";
import { RowName } from "../row-name";
import { Text } from "../Text";
import { SheetBackButton } from "./SheetBackButton";
import { SheetCloseButton } from "./SheetCloseButton";
import { useSheetContext } from "./SheetContext";
import { useBackStep } from "./use-back-step";

export interface SheetHeadProps {
  title?: string;
  /** Drawn in place of the title. */
  titleNode?: ReactNode;
  /** For the back button and the back key. */
  onBack?: () => void;
  backLabel?: string;
  /** Drawn before the close button. */
  end?: ReactNode;
  onClose?: () => void;
  /** The sheet has unsaved input: leaving it, or going back, asks first. */
  isUnsaved?: boolean;
  disabled?: boolean;
  className?: string;
}

/** The width of a round button: nearly every head has one at a side. */
const BUTTON = 36;
/** The sheet's horizontal padding. */
const MARGIN = 16;

/** The sides are equally wide, so the title stays in the middle; it has all that the buttons leave. */
export function SheetHead({
  title,
  titleNode,
  onBack,
  backLabel,
  end,
  onClose,
  isUnsaved = false,
  disabled = false,
  className,
}: SheetHeadProps) {
  useUnsaved(isUnsaved);
  const leave = useLeave();
  const goBack = onBack && (() => (isUnsaved ? leave(onBack) : onBack()));
  useBackStep(
    goBack &&
      (() => {
        if (!disabled) goBack();
      }),
  );
  const { noteStep } = useSheetContext();
  // biome-ignore lint/correctness/useExhaustiveDependencies: another title means another step
  useEffect(() => noteStep?.(), [noteStep, title]);
  const [endWidth, setEndWidth] = useState(BUTTON);
  useNoticeInsets({
    start: onBack ? MARGIN + BUTTON : 0,
    end: endWidth > 0 ? MARGIN + endWidth : 0,
  });
  const side = { minWidth: Math.max(BUTTON, endWidth) };
  return (
    <View className={cn("min-h-44 flex-row items-center gap-8 pb-8", className)}>
      <View className="flex-1 items-start" style={side}>
        {goBack ? <SheetBackButton onPress={goBack} label={backLabel} disabled={disabled} /> : null}
      </View>
      {titleNode ??
        (title ? (
          <View className="shrink">
            <Text
              variant="h6"
              numberOfLines={1}
              adjustsFontSizeToFit
              minimumFontScale={0.8}
              accessibilityRole="header"
              className="text-center text-18"
            >
              {title}
            </Text>
          </View>
        ) : null)}
      <View className="flex-1 items-end" style={side}>
        <View
          className="flex-row items-center gap-8"
          onLayout={({ nativeEvent }: LayoutChangeEvent) => setEndWidth(nativeEvent.layout.width)}
        >
          <RowName value={title}>{end}</RowName>
          {onClose ? <SheetCloseButton onPress={onClose} disabled={disabled} /> : null}
        </View>
      </View>
    </View>
  );
}
