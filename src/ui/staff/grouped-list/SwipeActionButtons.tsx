import { use } from "react";
import { View } from "react-native";
import { cn } from "../../cn";
import { Icon } from "../../Icon";
import type { IconName } from "../../icon-names";
import { Pressable } from "../../Pressable";
import { RowName } from "../../row-name";
import { spokenValue } from "../../spoken-value";
import { Text } from "../../Text";

export interface SwipeAction {
  label: string;
  icon?: IconName;
  tone?: "default" | "danger";
  onPress?: () => void;
}

export interface SwipeActionButtonsProps {
  swipeActions: readonly SwipeAction[];
  swipeableMethods?: { close: () => void } | null;
  /** Shows only the icons. */
  isCompact?: boolean;
  /** Called when a button gets the keyboard's focus. */
  onFocus?: () => void;
}

const TONES = {
  default: { fill: "bg-surface-raised", ink: "text-on-tonal" },
  danger: { fill: "bg-notice-error", ink: "text-notice-error-ink" },
};

/** The action buttons behind a swiped row. */
export function SwipeActionButtons({
  swipeActions,
  swipeableMethods,
  isCompact = false,
  onFocus,
}: SwipeActionButtonsProps) {
  const about = use(RowName);
  const press = ({ onPress }: SwipeAction) => {
    swipeableMethods?.close();
    onPress?.();
  };
  return (
    <View className="h-full flex-row">
      {swipeActions.map((action, index) => {
        const { fill, ink } = TONES[action.tone ?? "default"] ?? TONES.default;
        return (
          <Pressable
            key={action.label || index}
            feedback="native"
            accessibilityLabel={action.label}
            accessibilityValue={spokenValue(about)}
            onPress={() => press(action)}
            onFocus={onFocus}
            className={cn(
              "-outline-offset-2 items-center justify-center gap-4 active:scale-100",
              isCompact ? "w-56" : "min-w-76 px-12",
              fill,
            )}
          >
            {action.icon ? <Icon n={action.icon} s={20} className={ink} /> : null}
            {isCompact ? null : (
              <Text tone="inherit" numberOfLines={1} className={cn("font-semibold text-12", ink)}>
                {action.label}
              </Text>
            )}
          </Pressable>
        );
      })}
    </View>
  );
}
