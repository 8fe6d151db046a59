import { type ReactNode, useEffect, useState } from "react";
import { type LayoutChangeEvent, View } from "react-native";
import { cn } from "../cn";
import { useUnsaved } from "../leaving/ways-out";
import { useHeadSides } from "../notices/head-sides";
import { RowAbout } from "../row-about";
import { Text } from "../Text";
import { SheetBackButton } from "./SheetBackButton";
import { SheetCloseButton } from "./SheetCloseButton";
import { useSheetContext } from "./SheetContext";

export interface SheetHeadProps {
  title?: string;
  /** Drawn in place of the title. */
  titleNode?: ReactNode;
  onBack?: () => void;
  backLabel?: string;
  /** Drawn before the close button. */
  end?: ReactNode;
  onClose?: () => void;
  /** Something typed would be lost with the sheet: whoever leaves it is asked first. */
  isUnsaved?: boolean;
  disabled?: boolean;
  className?: string;
}

/** One round button: what nearly every head has at its sides. */
const BUTTON = 36;
/** Of the sheet. */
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
  const { noteStep } = useSheetContext();
  // biome-ignore lint/correctness/useExhaustiveDependencies: under another title stands another step
  useEffect(() => noteStep?.(), [noteStep, title]);
  const [endWidth, setEndWidth] = useState(BUTTON);
  useHeadSides({
    start: onBack ? MARGIN + BUTTON : 0,
    end: endWidth > 0 ? MARGIN + endWidth : 0,
  });
  const side = { minWidth: Math.max(BUTTON, endWidth) };
  return (
    <View className={cn("min-h-44 flex-row items-center gap-8 pb-8", className)}>
      <View className="flex-1 items-start" style={side}>
        {onBack ? <SheetBackButton onPress={onBack} label={backLabel} disabled={disabled} /> : null}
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
          <RowAbout value={title}>{end}</RowAbout>
          {onClose ? <SheetCloseButton onPress={onClose} disabled={disabled} /> : null}
        </View>
      </View>
    </View>
  );
}
