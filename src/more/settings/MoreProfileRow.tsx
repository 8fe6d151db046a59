import { View } from "react-native";
import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { unwrap } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";
import { unbroken } from "@/i18n/unbroken";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { UserAvatar } from "@/ui/UserAvatar";

interface MoreProfileRowProps {
  hasCoach?: boolean;
  onOpenProfile: () => void;
}

const MONTH = { month: "short", year: "numeric" } as const;

/** The signed-in user, with the coach and the month of registration. */
export function MoreProfileRow({ hasCoach = false, onOpenProfile }: MoreProfileRowProps) {
  const { t, locale } = useI18n();
  const me = useCurrentUser();
  const profile = unwrap(useNutritionProfile().data);
  const coach = profile?.coachName || me?.coach?.name || t("app.more.profile.coachFallback");
  const since = parseTimestamp(me?.createdAt);
  const about = [
    hasCoach ? t("app.more.profile.coachedBy", { name: coach }) : t("app.more.profile.selfGuided"),
    since && unbroken(dateFormatFor(locale, MONTH).format(since)),
  ]
    .filter(Boolean)
    .join("\u00a0· ");
  const name = me?.name || t("app.more.profile.fallbackName");
  return (
    <Card
      onPress={onOpenProfile}
      accessibilityLabel={`${name}, ${about}`}
      className="flex-row items-center gap-12 p-16"
    >
      <UserAvatar name={me?.name} imageUrl={me?.image} size={44} />
      <View className="min-w-0 flex-1 gap-2">
        <Text numberOfLines={1} className="font-semibold text-16">
          {name}
        </Text>
        <Text tone="secondary" className="text-13">
          {about}
        </Text>
      </View>
      <Icon n="ph-caret-right" s={18} className="text-chevron" mirrorInRtl />
    </Card>
  );
}
