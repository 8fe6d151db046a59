import { View } from "react-native";
import { type TodayStripItem, todayStripItems } from "@/domain/staff/client-texts";
import type { ClientToday } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Text } from "@/ui/Text";

const ICON_TONES = { done: "text-success", open: "text-warning", plain: "text-m-muted" };

function StripItem({ item, isFirst }: { item: TodayStripItem; isFirst: boolean }) {
  const { icon, label, value, spokenValue, isCheck, tone } = item;
  const ink = tone === "done" ? "text-success-letters" : "text-m-text";
  return (
    <View
      accessible
      accessibilityLabel={`${label}: ${spokenValue ?? value}`}
      className={cn("min-w-0 flex-1 items-center gap-6 px-2 py-12", !isFirst && "border-border border-s")}
    >
      <Icon n={icon as IconName} s={22} className={ICON_TONES[tone]} />
      {isCheck ? (
        <View className="h-20 justify-center">
          <Icon n="ph-check" s={16} className={ink} />
        </View>
      ) : (
        <Text
          tone="inherit"
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.8}
          className={cn("text-center font-bold text-14", ink)}
        >
          {value}
        </Text>
      )}
    </View>
  );
}

/** A client's day in six figures. */
export function TodayStrip({ today }: { today: ClientToday }) {
  const { t, locale } = useI18n();
  return (
    <View className="w-full flex-row overflow-hidden rounded-16 border border-border bg-m-paper">
      {todayStripItems(today, { t, locale }).map((item, index) => (
        <StripItem key={item.id} item={item} isFirst={index === 0} />
      ))}
    </View>
  );
}
