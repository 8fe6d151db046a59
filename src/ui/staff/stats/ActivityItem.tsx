import { View } from "react-native";
import { cn } from "../../cn";
import { Icon } from "../../Icon";
import type { IconName } from "../../icon-names";
import { Text } from "../../Text";
import { type Tint, tintClasses } from "./tint-classes";

interface ActivityItemProps {
  icon: IconName;
  text: string;
  time: string;
  tint?: Tint;
  isLast?: boolean;
}

export function ActivityItem({ icon, text, time, tint, isLast = false }: ActivityItemProps) {
  const tints = tintClasses(tint);
  return (
    <View className={cn("flex-row items-start gap-10 py-10", !isLast && "border-border border-b")}>
      <View className={cn("h-28 w-28 items-center justify-center rounded-full", tints.container)}>
        <Icon n={icon} s={15} className={tints.icon} />
      </View>
      <View className="min-w-0 flex-1">
        <Text className="text-15">{text}</Text>
        <Text tone="secondary" className="text-12">
          {time}
        </Text>
      </View>
    </View>
  );
}
