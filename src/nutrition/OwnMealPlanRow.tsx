import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";

interface OwnMealPlanRowProps {
  hasPlan: boolean;
  onOpen: () => void;
}

/** Leads a client without a coach to their own meal plan. */
export function OwnMealPlanRow({ hasPlan, onOpen }: OwnMealPlanRowProps) {
  const { t } = useI18n();
  const title = t("mobile.ownMealPlan.title");
  const hint = t(hasPlan ? "mobile.ownMealPlan.noMealsToday" : "mobile.ownMealPlan.rowHint");
  const action = t(hasPlan ? "mobile.ownMealPlan.edit" : "mobile.ownMealPlan.start");
  return (
    <Pressable
      pressScale="none"
      accessibilityLabel={`${title}. ${hint}`}
      accessibilityValue={spokenValue(action)}
      onPress={onOpen}
      className="flex-row items-center gap-12"
    >
      <View className="h-40 w-40 items-center justify-center rounded-full bg-brand-tint">
        <Icon n="ph-fork-knife" s={20} className="text-brand-text" />
      </View>
      <TextWithEnd
        className="gap-12"
        end={
          <View className="shrink-0 flex-row items-center gap-4 rounded-full bg-m-primary px-12 py-8">
            <Icon n={hasPlan ? "ph-pencil-simple" : "ph-plus"} s={14} className="text-m-on-primary" />
            <Text tone="inherit" className="font-semibold text-13 text-m-on-primary">
              {action}
            </Text>
          </View>
        }
      >
        <View>
          <Text numberOfLines={1} className="font-semibold text-15">
            {title}
          </Text>
          <Text tone="secondary" numberOfLines={2} className="text-13">
            {hint}
          </Text>
        </View>
      </TextWithEnd>
    </Pressable>
  );
}
