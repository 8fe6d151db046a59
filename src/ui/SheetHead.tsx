import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "./cn";
import { SheetBackButton } from "./SheetBackButton";
import { SheetCloseButton } from "./SheetCloseButton";
import { Text } from "./Text";

export interface SheetHeadProps {
  title?: string;
  /** Drawn in place of the title. */
  titleNode?: ReactNode;
  onBack?: () => void;
  backLabel?: string;
  /** Drawn before the close button. */
  end?: ReactNode;
  onClose?: () => void;
  disabled?: boolean;
  className?: string;
}

/** The sides share the free width equally, so the title stays in the middle with any buttons. */
export function SheetHead({
  title,
  titleNode,
  onBack,
  backLabel,
  end,
  onClose,
  disabled = false,
  className,
}: SheetHeadProps) {
  return (
    <View className={cn("min-h-44 flex-row items-center gap-8 pb-8", className)}>
      <View className="flex-1 items-start">
        {onBack ? <SheetBackButton onPress={onBack} label={backLabel} disabled={disabled} /> : null}
      </View>
      {titleNode ??
        (title ? (
          <View className="max-w-[64%] shrink">
            <Text variant="h6" numberOfLines={1} accessibilityRole="header" className="text-center text-18">
              {title}
            </Text>
          </View>
        ) : null)}
      <View className="flex-1 flex-row items-center justify-end gap-8">
        {end}
        {onClose ? <SheetCloseButton onPress={onClose} disabled={disabled} /> : null}
      </View>
    </View>
  );
}
