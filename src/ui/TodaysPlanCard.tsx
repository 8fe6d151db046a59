import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Spinner } from "./Button";
import { cn } from "./cn";
import { Icon } from "./Icon";
import { Pressable } from "./Pressable";
import { SessionFacts } from "./SessionFacts";
import { SessionThumbnail } from "./SessionThumbnail";
import { Text } from "./Text";

export interface TodaysPlanCardProps {
  title: string;
  muscles: string;
  duration: string;
  photo: string | null;
  icon: string | null;
  /** If false, it is the next planned workout, on any later day. */
  isToday?: boolean;
  /** It was begun and not finished. */
  isBegun?: boolean;
  /** It was pressed, and the workout is loading. */
  isStarting?: boolean;
  onPress: () => void;
}

/** Offers the planned workout and starts it with one press. */
export function TodaysPlanCard({
  title,
  muscles,
  duration,
  photo,
  icon,
  isToday = true,
  isBegun = false,
  isStarting = false,
  onPress,
}: TodaysPlanCardProps) {
  const { t } = useI18n();
  return (
    <View className="gap-8">
      <Text variant="h6" accessibilityRole="header">
        {t(isToday ? "app.day.todaysSession" : "app.day.nextSession")}
      </Text>
      <Pressable
        disabled={isStarting}
        accessibilityState={{ disabled: isStarting, busy: isStarting }}
        onPress={onPress}
        className="min-h-72 flex-row items-center gap-12 rounded-card border border-border bg-surface p-12 opacity-100"
      >
        <SessionThumbnail photo={photo} icon={icon} size={48} />
        <View className="min-w-0 flex-1 gap-2">
          <Text numberOfLines={1} className="font-semibold text-16">
            {title}
          </Text>
          {muscles || duration ? <SessionFacts muscles={muscles} duration={duration} /> : null}
        </View>
        <View className="min-h-32 flex-row items-center gap-4 rounded-full bg-brand px-12">
          <Icon n="ph-play" s={16} className={cn("text-on-brand", isStarting && "opacity-0")} />
          <Text
            tone="inherit"
            className={cn("font-semibold text-13 text-on-brand", isStarting && "opacity-0")}
          >
            {t(isBegun ? "app.library.routine.status.continue" : "common.start")}
          </Text>
          {isStarting ? <Spinner className="text-on-brand" /> : null}
        </View>
      </Pressable>
    </View>
  );
}
