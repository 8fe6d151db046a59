import { View } from "react-native";
import { cn } from "../../cn";
import { Icon } from "../../Icon";
import type { IconName } from "../../icon-names";
import { Pressable } from "../../Pressable";
import { Text } from "../../Text";

export interface PillActionProps {
  icon?: IconName;
  label: string;
  onPress: () => void;
  variant?: "glass" | "primary";
}

const LOOKS = {
  primary: { box: "bg-brand", label: "text-on-brand", circle: "bg-on-brand/15", icon: "text-on-brand" },
  glass: { box: "bg-surface-2", label: "text-ink", circle: "bg-brand-tint", icon: "text-brand-text" },
};

/** A main action, at the top of a staff page. */
export function PillAction({ icon, label, onPress, variant = "glass" }: PillActionProps) {
  const look = LOOKS[variant];
  return (
    <Pressable
      pressScale="button"
      accessibilityLabel={label}
      onPress={onPress}
      className={cn("min-h-48 flex-row items-center gap-8 rounded-12 px-10", look.box)}
    >
      {icon ? (
        <View className={cn("size-28 items-center justify-center rounded-full", look.circle)}>
          <Icon n={icon} s={16} className={look.icon} />
        </View>
      ) : null}
      <Text tone="inherit" numberOfLines={1} className={cn("shrink font-semibold text-15", look.label)}>
        {label}
      </Text>
    </Pressable>
  );
}
