import { View } from "react-native";
import { Icon } from "../Icon";
import type { IconName } from "../icon-names";
import { Pressable } from "../Pressable";
import { spokenValue } from "../spoken-value";

/** What can be done with one item of a staff list. */
export interface StaffAction {
  key: string;
  icon: IconName;
  /** For screen readers; not shown. */
  label: string;
  onClick: () => void;
  tone?: "red" | "amber";
  disabled?: boolean;
  hidden?: boolean;
  /** Mirrors the icon where the layout runs right to left, for arrows. */
  flip?: boolean;
}

export interface CoachRoundActionsProps {
  /** The item's name, read out after each button's label. */
  about: string | null | undefined;
  actions: readonly (StaffAction | null | false)[];
}

/** The actions of a list item as small square buttons. */
export function CoachRoundActions({ about, actions }: CoachRoundActionsProps) {
  const shown = actions.flatMap((action) => (action && !action.hidden ? [action] : []));
  if (shown.length === 0) return null;
  return (
    <View className="flex-row justify-end gap-6">
      {shown.map(({ key, icon, label, onClick, tone, disabled, flip }) => (
        <Pressable
          key={key}
          pressScale="button"
          hitSlop={4}
          accessibilityLabel={label}
          accessibilityValue={spokenValue(about)}
          accessibilityState={{ disabled }}
          disabled={disabled}
          onPress={onClick}
          className="h-36 w-36 items-center justify-center rounded-8 border border-m-divider bg-m-paper active:bg-m-action"
        >
          <Icon
            n={icon}
            s={16}
            mirrorInRtl={flip}
            className={tone === "red" ? "text-m-error" : "text-m-text"}
          />
        </Pressable>
      ))}
    </View>
  );
}
