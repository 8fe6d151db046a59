import { View } from "react-native";
import { numberFormatFor } from "@/domain/formatters";
import { enteredNumber, numberOrZero, roundTo } from "@/domain/numbers";
import type { CoachProfile } from "@/domain/records";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";

/** Names and places are aligned to the start, whatever script they are in. */
const TO_START = { textAlign: ALIGN_TO_START };

/** A coach's name, rating, place and price. */
export function CoachHeadline({ coach }: { coach: CoachProfile }) {
  const { t, locale } = useI18n();
  const rating = numberOrZero(coach.coachRating);
  const price = enteredNumber(coach.coachPricePerSession);
  return (
    <View className="gap-4">
      <View className="flex-row items-center gap-8">
        <Text
          variant="h2"
          numberOfLines={1}
          accessibilityRole="header"
          className="min-w-0 flex-1 font-bold"
          style={TO_START}
        >
          {coach.name}
        </Text>
        {rating > 0 ? (
          <View className="flex-row items-center gap-4">
            <Icon n="ph-star" s={16} className="text-brand-text" />
            <Text variant="label">
              {numberFormatFor(locale, { decimals: 1, fixed: true }).format(roundTo(rating, 1))}
            </Text>
          </View>
        ) : null}
      </View>
      {coach.coachLocation ? (
        <Text variant="body-sm" tone="secondary" numberOfLines={2} style={TO_START}>
          {coach.coachLocation}
        </Text>
      ) : null}
      {price === null ? null : (
        <Text variant="body-sm" tone="brand" className="font-semibold">
          {t("coachProfile.perSession", { price: `€${coach.coachPricePerSession}` })}
        </Text>
      )}
    </View>
  );
}
